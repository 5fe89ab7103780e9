import { type Animation, createAnimation } from '@ionic/core/components';

interface Look {
  opacity: number;
  scale: number;
}

/** Animates a small dialog from one look to another while the backdrop fades. */
function animateDialog(modal: HTMLElement, backdrop: [string, string], from: Look, to: Look): Animation {
  const parts = modal.shadowRoot!;
  return createAnimation()
    .addElement(modal)
    .addAnimation([
      createAnimation()
        .addElement(parts.querySelector('ion-backdrop')!)
        .fromTo('opacity', ...backdrop),
      createAnimation()
        .addElement(parts.querySelector('.modal-wrapper')!)
        .keyframes([from, to].map(({ opacity, scale }, offset) => ({ offset, opacity, transform: `scale(${scale})` }))),
    ]);
}

const dimmed = 'var(--backdrop-opacity)';
const clear = '0.01';
const materialEasing = 'cubic-bezier(0.36,0.66,0.04,1)';

export function iOSEnterAnimation(modal: HTMLElement): Animation {
  const dialog = animateDialog(modal, [clear, dimmed], { opacity: 0, scale: 1.1 }, { opacity: 1, scale: 1 });
  return dialog.easing('ease-in-out').duration(200);
}

export function iOSLeaveAnimation(modal: HTMLElement): Animation {
  const dialog = animateDialog(modal, [dimmed, clear], { opacity: 1, scale: 1 }, { opacity: 0, scale: 0.9 });
  return dialog.easing('ease-in-out').duration(300);
}

export function mdEnterAnimation(modal: HTMLElement): Animation {
  const dialog = animateDialog(modal, [clear, dimmed], { opacity: 0, scale: 0.65 }, { opacity: 0.99, scale: 1 });
  return dialog.easing(materialEasing).duration(300);
}

export function mdLeaveAnimation(modal: HTMLElement): Animation {
  const dialog = animateDialog(modal, [dimmed, clear], { opacity: 1, scale: 1 }, { opacity: 0, scale: 1.75 });
  return dialog.easing(materialEasing).duration(300);
}
