import SwiftUI
import Capacitor

public struct CapacitorView: UIViewControllerRepresentable {
    public func makeUIViewController(context: Context) -> CAPBridgeViewController {
        AppViewController()
    }

    public func updateUIViewController(_ vc: CAPBridgeViewController, context: Context) {}
}

class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(MailComposer())
        let center = NotificationCenter.default
        center.addObserver(self, selector: #selector(statusBarTapped), name: .capacitorStatusBarTapped, object: nil)
    }

    /// Sends the event on which Ionic scrolls the page to its top.
    @objc private func statusBarTapped() {
        bridge?.triggerJSEvent(eventName: "statusTap", target: "window")
    }
}
