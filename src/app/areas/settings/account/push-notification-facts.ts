import type { CollapsibleCard } from '../../../components/mlo-collapsible-cards/mlo-collapsible-card.component';
import { html } from '../../../infrastructure/utils/html';

/** FAQs about push notifications, with the terms of the device's platform. */
export function pushNotificationFacts(system: string, unlocked: 'jailbroken' | 'rooted'): CollapsibleCard[] {
  return [
    {
      subtitle: 'What are they?',
      content: html`<p>
        A push notification is a short message that can reach you anywhere and at any time. It shows on your device whether
        <em>Brimley</em> is open or not.
      </p>`,
    },
    {
      subtitle: 'When do we use them?',
      content: html`<p><em>Brimley</em> uses push notifications for two of its modules.</p>
        <p>With <strong>Approvals</strong>, you hear from us when</p>
        <ul>
          <li>a document waits for your action</li>
          <li>someone actions a document that you raised</li>
          <li>someone has actioned a document that still needs your action</li>
          <li>a document that you raised moves through the queue</li>
        </ul>
        <p>With <strong>Diary</strong>, you hear from us when</p>
        <ul>
          <li>an entry is amended</li>
          <li>an entry is moved</li>
          <li>someone else adds an entry to your diary, or removes one from it</li>
        </ul>`,
    },
    {
      subtitle: 'Why are they important?',
      content: html`<p>They tell you as soon as something needs your attention.</p>
        <p>Some carry actions, so that you can deal with the item without opening <em>Brimley</em>.</p>`,
    },
    {
      subtitle: "You're in control",
      content: html`<p>
          You can opt out at any time. Unlike with text messages, you are in full control of whether <em>Brimley</em> can
          reach you.
        </p>
        <p>
          Once you opt out, no more notifications arrive, with immediate effect, and your device's details are deleted from
          the notification servers.
        </p>`,
    },
    {
      subtitle: 'Your privacy',
      content: html`<p>
          <em>Brimley</em> sends its notifications through <strong>OneSignal</strong>. No personal information is shared with
          it, but it collects anonymous usage statistics and debugging information:
        </p>
        <ul>
          <li>
            how <em>Brimley</em> is used:
            <ul>
              <li>when it was opened and closed</li>
              <li>how often, and for how long</li>
            </ul>
          </li>
          <li>which notifications you received</li>
          <li>
            details of your device:
            <ul>
              <li>its operating system (${system})</li>
              <li>its network provider</li>
              <li>its current time zone</li>
              <li>whether it is ${unlocked}</li>
            </ul>
          </li>
        </ul>
        <p><a href="https://onesignal.com/privacy_policy" target="_blank" rel="noopener">OneSignal's privacy policy</a></p>`,
    },
  ];
}
