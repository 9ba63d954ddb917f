import UIKit
import Capacitor
import FBSDKCoreKit
import UserNotifications

class AppDelegate: NSObject, UIApplicationDelegate {
    private let launchNotificationDelegate = LaunchNotificationDelegate()

    func application(_ application: UIApplication, didFinishLaunchingWithOptions launchOptions: [UIApplication.LaunchOptionsKey: Any]?) -> Bool {
        UNUserNotificationCenter.current().delegate = launchNotificationDelegate
        excludeFromBackups()
        ApplicationDelegate.shared.application(application, didFinishLaunchingWithOptions: launchOptions)
        return true
    }

    /// Keeps the session and the user's data out of backups, which could be restored on another phone.
    private func excludeFromBackups() {
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        for var folder in [URL.documentsDirectory, URL.libraryDirectory] {
            try? folder.setResourceValues(values)
        }
    }

    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

    func application(
        _ application: UIApplication,
        configurationForConnecting connectingSceneSession: UISceneSession,
        options: UIScene.ConnectionOptions
    ) -> UISceneConfiguration {
        let configuration = UISceneConfiguration(name: nil, sessionRole: connectingSceneSession.role)
        configuration.delegateClass = SceneDelegate.self
        return configuration
    }

    func application(
        _ application: UIApplication,
        supportedInterfaceOrientationsFor window: UIWindow?
    ) -> UIInterfaceOrientationMask {
        ApplicationDelegateProxy.shared.application(application, supportedInterfaceOrientationsFor: window)
    }
}

/// Receives the notification whose tap launched the app. iOS requires a delegate before the launch ends, but
/// Capacitor only sets its own when the web view is created. The notification is then handed over to it.
class LaunchNotificationDelegate: NSObject, UNUserNotificationCenterDelegate {
    private var response: UNNotificationResponse?

    func userNotificationCenter(
        _ center: UNUserNotificationCenter,
        didReceive response: UNNotificationResponse,
        withCompletionHandler completionHandler: @escaping () -> Void
    ) {
        self.response = response
        NotificationCenter.default.addObserver(self, selector: #selector(handOver), name: .capacitorViewDidAppear, object: nil)
        completionHandler()
    }

    @objc private func handOver() {
        guard let response else { return }
        self.response = nil
        let center = UNUserNotificationCenter.current()
        center.delegate?.userNotificationCenter?(center, didReceive: response, withCompletionHandler: {})
    }
}
