package example.vorlan.app;

import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;

/** Reports the phone's total and free storage in bytes. */
@CapacitorPlugin(name = "DeviceStorage")
public class DeviceStoragePlugin extends Plugin {

    @PluginMethod
    public void getInfo(PluginCall call) {
        File files = getContext().getFilesDir();
        call.resolve(new JSObject().put("total", files.getTotalSpace()).put("free", files.getUsableSpace()));
    }
}
