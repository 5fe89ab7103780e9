/** Names a dialog after its title. Ionic's modals and popovers have no name that a screen reader could announce. */
export function nameDialog({ target }: Event): void {
  const overlay = target as HTMLElement;
  if (!overlay.matches('ion-modal, ion-popover')) return;
  const dialog = overlay.shadowRoot?.querySelector('[role=dialog]') ?? overlay;
  dialog.role = 'dialog';
  dialog.ariaLabel ??= overlay.querySelector('.mlo-dialog-title, ion-title, .title')?.textContent.trim() ?? null;
}
