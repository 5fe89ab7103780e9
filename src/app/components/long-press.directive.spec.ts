import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LongPressDirective } from './long-press.directive';

const pressed = vi.fn();

@Component({ imports: [LongPressDirective], template: `<button (mloLongPress)="pressed()">Photo</button>` })
class PhotoComponent {
  protected readonly pressed = pressed;
}

afterEach(() => vi.useRealTimers());

it.each([
  ['a finger that stays', 1, ['pointerdown']],
  ['a tap', 0, ['pointerdown', 'pointerup']],
  ['a tap with two fingers', 0, ['pointerdown', 'pointerdown', 'pointerup', 'pointerup']],
])('takes %s for %i long presses', (_, count, events) => {
  pressed.mockReset();
  vi.useFakeTimers();
  const photo = TestBed.createComponent(PhotoComponent);
  const button = (photo.nativeElement as HTMLElement).querySelector('button')!;
  for (const event of events) button.dispatchEvent(new MouseEvent(event));
  vi.advanceTimersByTime(1000);
  expect(pressed).toHaveBeenCalledTimes(count);
});
