import Capacitor
import MessageUI

/// Apple's mail sheet. Unlike a mail link it takes HTML, and it knows whether the device has a mail account.
@objc(MailComposer)
class MailComposer: CAPPlugin, CAPBridgedPlugin, MFMailComposeViewControllerDelegate {
    let identifier = "MailComposer"
    let jsName = "MailComposer"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "hasAccount", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "compose", returnType: CAPPluginReturnPromise)
    ]

    @objc func hasAccount(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            call.resolve(["value": MFMailComposeViewController.canSendMail()])
        }
    }

    /// Call this only if `hasAccount` returned true: without a mail account, iOS would terminate the app.
    @objc func compose(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let sheet = MFMailComposeViewController()
            sheet.mailComposeDelegate = self
            sheet.setToRecipients([call.getString("to", "")])
            sheet.setSubject(call.getString("subject", ""))
            sheet.setMessageBody(call.getString("body", ""), isHTML: true)
            self.bridge?.viewController?.present(sheet, animated: true) {
                call.resolve()
            }
        }
    }

    func mailComposeController(
        _ controller: MFMailComposeViewController,
        didFinishWith result: MFMailComposeResult,
        error: Error?
    ) {
        controller.dismiss(animated: true)
    }
}
