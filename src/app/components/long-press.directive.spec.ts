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
  [1, 'a long press', ['pointerdown']],
  [0, 'a tap', ['pointerdown', 'pointerup']],
  [0, 'a tap with two fingers', ['pointerdown', 'pointerdown', 'pointerup', 'pointerup']],
])('emits %i times after %s', (count, _, events) => {
  pressed.mockReset();
  vi.useFakeTimers();
  const photo = TestBed.createComponent(PhotoComponent);
  const button = (photo.nativeElement as HTMLElement).querySelector('button')!;
  for (const event of events) button.dispatchEvent(new MouseEvent(event));
  vi.advanceTimersByTime(1000);
  expect(pressed).toHaveBeenCalledTimes(count);
});
