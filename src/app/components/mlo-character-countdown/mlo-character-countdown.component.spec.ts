import { TestBed } from '@angular/core/testing';
import { MarloCharacterCountdownComponent } from './mlo-character-countdown.component';

it.each([
  { length: 999, colour: 'medium' },
  { length: 1000, colour: 'warning' },
  { length: 1099, colour: 'warning' },
  { length: 1100, colour: 'danger' },
  { length: 1300, colour: 'danger' },
])('$length of 1200 characters are shown in "$colour"', async ({ length, colour }) => {
  const fixture = TestBed.createComponent(MarloCharacterCountdownComponent);
  fixture.componentRef.setInput('value', 'x'.repeat(length));
  fixture.componentRef.setInput('maxLength', '1200');
  await fixture.whenStable();
  const line = fixture.nativeElement as HTMLElement;
  expect(line.textContent).toBe(`${length} / 1200`);
  expect(line.style.color).toBe(`var(--ion-color-${colour})`);
});
