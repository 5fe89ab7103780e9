import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { type Company } from './company';
import { type Identity } from './identity';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';
import { UserContexts } from './user-context';

@Component({ template: '' })
class BlankPage {}

const identity = signal({ accessToken: 'Helen' } as Identity);
const currentCompany = signal({ uuid: 'Brimley' } as Company);

it('tells whether the user has left the page, switched the company or signed out', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', component: BlankPage }]),
      { provide: MarloIdentityService, useValue: { identity } },
      { provide: MarloCompanyService, useValue: { currentCompany } },
    ],
  });
  const router = TestBed.inject(Router);
  const capture = () => TestBed.inject(UserContexts).capture();
  const stateOf = ({ isSameAccount, isSamePage }: ReturnType<typeof capture>) => [isSameAccount(), isSamePage()];

  await router.navigateByUrl('/diary');
  const onDiary = capture();
  expect(stateOf(onDiary)).toEqual([true, true]);
  await router.navigateByUrl('/home');
  await router.navigateByUrl('/diary');
  expect(stateOf(onDiary)).toEqual([true, false]);

  await router.navigateByUrl('/tabs/purchaseOrderHeader');
  const inDocument = capture();
  await router.navigateByUrl('/tabs/notes');
  expect(stateOf(inDocument)).toEqual([true, true]);
  currentCompany.set({ uuid: 'Joinery' } as Company);
  expect(stateOf(inDocument)).toEqual([false, false]);

  const inJoinery = capture();
  identity.set({ accessToken: 'Tom' } as Identity);
  expect(stateOf(inJoinery)).toEqual([false, false]);
});
