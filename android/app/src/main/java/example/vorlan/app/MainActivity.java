package example.vorlan.app;

import android.content.Intent;
import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.PluginHandle;
import ee.forgr.capacitor.social.login.GoogleProvider;
import ee.forgr.capacitor.social.login.ModifiedMainActivityForSocialLoginPlugin;
import ee.forgr.capacitor.social.login.SocialLoginPlugin;

public class MainActivity extends BridgeActivity implements ModifiedMainActivityForSocialLoginPlugin {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // Android repeats the first intent, such as a link, when the app is opened from the list of recent apps
        // or restored. The page it leads to must not open again.
        boolean isRepeated = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (isRepeated || savedInstanceState != null) setIntent(new Intent());
        registerPlugin(DeviceStoragePlugin.class);
        super.onCreate(savedInstanceState);
        EdgeToEdge.enable(this);
    }

    /** Passes the result of Google's consent screen to the sign-in plugin, which doesn't receive it by itself. */
    @Override
    protected void onActivityResult(int requestCode, int resultCode, Intent data) {
        super.onActivityResult(requestCode, resultCode, data);
        if (requestCode < GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MIN || requestCode >= GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MAX) return;
        PluginHandle plugin = getBridge().getPlugin("SocialLogin");
        if (plugin != null) ((SocialLoginPlugin) plugin.getInstance()).handleGoogleLoginIntent(requestCode, data);
    }

    /**
     * The sign-in plugin checks for this method: it only requests OAuth scopes, such as the birthday, if
     * `onActivityResult` passes on the result.
     */
    @Override
    public void IHaveModifiedTheMainActivityForTheUseWithSocialLoginPlugin() {}
}
