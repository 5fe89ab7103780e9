import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppSettings } from '../services/app/app-settings';
import { MarloAppService } from '../services/app/marlo-app.service';
import { MarloAnimationService } from './marlo-animation.service';

const appSettings = signal(new AppSettings());
let animations: MarloAnimationService;

beforeEach(() => {
  vi.useFakeTimers();
  appSettings.set(new AppSettings());
  TestBed.configureTestingModule({ providers: [{ provide: MarloAppService, useValue: { appSettings } }] });
  animations = TestBed.inject(MarloAnimationService);
});
afterEach(() => vi.useRealTimers());

describe('the nudge', () => {
  const first = () => document.querySelector('ion-item-sliding')!;

  beforeEach(() => {
    document.body.innerHTML = `<ion-item-sliding><ion-item></ion-item></ion-item-sliding>
      <ion-item-sliding><ion-item></ion-item></ion-item-sliding>`;
  });

  it('animates the first row, which cannot be swiped in the meantime', () => {
    animations.nudgeFirstSlidingItem();
    vi.advanceTimersByTime(500);
    animations.nudgeFirstSlidingItem();
    vi.advanceTimersByTime(400);
    expect([first().disabled, document.querySelectorAll('.nudged').length]).toEqual([true, 1]);
    vi.runAllTimers();
    expect([first().disabled, document.querySelector('.nudged')]).toEqual([false, null]);
  });

  it('leaves a disabled row disabled', () => {
    first().disabled = true;
    animations.nudgeFirstSlidingItem();
    vi.runAllTimers();
    expect(first().disabled).toBe(true);
  });

  it('does not animate a row that is being swiped', () => {
    first().classList.add('item-sliding-active-slide');
    animations.nudgeFirstSlidingItem();
    vi.advanceTimersByTime(900);
    expect([first().disabled, document.querySelector('.nudged')]).toEqual([false, null]);
  });

  it('checks the setting when the animation starts', () => {
    animations.nudgeFirstSlidingItem();
    appSettings.update(settings => ({ ...settings, nudgeSlidingItems: false }));
    vi.advanceTimersByTime(1000);
    expect(document.querySelector('.nudged')).toBeNull();
  });
});

it('flashes a field, or the box inside a widget', () => {
  document.body.innerHTML = `<input id="plain"><mlo-input id="own"><div class="mlo-field"></div></mlo-input>`;
  animations.flashFields(['plain', 'own', 'missing'], 'secondary');
  animations.flashField('own');
  const classes = () => [...document.querySelectorAll('#plain, #own, #own div')].map(({ className }) => className);
  expect(classes()).toEqual(['flash-secondary', '', 'mlo-field flash-secondary flash']);
  vi.advanceTimersByTime(2000);
  expect(classes()).toEqual(['', '', 'mlo-field']);
});
