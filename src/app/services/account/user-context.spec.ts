import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { a } from '../../../testing/records';
import { type Company } from './company';
import { Identity } from './identity';
import { MarloCompanyService } from './marlo-company.service';
import { MarloIdentityService } from './marlo-identity.service';
import { type UserContext, UserContexts } from './user-context';

const identity = signal(a(Identity, { accessToken: 'old', userId: 'Helen' }));
const currentCompany = signal({ uuid: 'Brimley' } as Company);

@Component({ template: '' })
class BlankPage {}

it('tells whether the user has left the page, switched the company or signed out', async () => {
  let whileOpening: UserContext | undefined;
  const open = () => void (whileOpening = capture());
  const gate = Promise.withResolvers<boolean>();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'outbox', component: BlankPage, canActivate: [() => gate.promise] },
        { path: '**', component: BlankPage, resolve: { open } },
      ]),
      { provide: MarloIdentityService, useValue: { identity } },
      { provide: MarloCompanyService, useValue: { currentCompany } },
    ],
  });
  const router = TestBed.inject(Router);
  const capture = () => TestBed.inject(UserContexts).capture();
  const stateOf = ({ isSameUser, isSamePage }: UserContext) => [isSameUser(), isSamePage()];

  await router.navigateByUrl('/diary');
  const onDiary = capture();
  expect(stateOf(whileOpening!)).toEqual([true, true]);
  const leaving = router.navigateByUrl('/outbox');
  gate.resolve(false);
  await leaving;
  expect(stateOf(onDiary)).toEqual([true, true]);
  await router.navigateByUrl('/home');
  await router.navigateByUrl('/diary');
  expect(stateOf(onDiary)).toEqual([true, false]);

  await router.navigateByUrl('/tabs/purchaseOrderHeader');
  const inDocument = capture();
  await router.navigateByUrl('/tabs/notes');
  expect(stateOf(inDocument)).toEqual([true, true]);
  await router.navigateByUrl('/home');
  await router.navigateByUrl('/tabs/purchaseOrderHeader');
  expect(stateOf(inDocument)).toEqual([true, false]);

  const inNextDocument = capture();
  currentCompany.set({ uuid: 'Joinery' } as Company);
  expect(stateOf(inNextDocument)).toEqual([true, false]);

  const inJoinery = capture();
  identity.set(a(Identity, { accessToken: 'new', userId: 'Helen' }));
  expect(stateOf(inJoinery)).toEqual([true, true]);
  identity.set(a(Identity, { accessToken: 'new', userId: 'Tom' }));
  expect(stateOf(inJoinery)).toEqual([false, false]);
});
