import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent, IonItem } from '@ionic/angular';
import { MarloListComponent } from './mlo-list.component';

@Component({
  imports: [IonContent, IonItem, MarloListComponent],
  template: `
    <ion-content>
      <mlo-list
        #list
        [rows]="rows()"
        [hasFailed]="hasFailed()"
        empty="No Orders"
        [refresh]="refresh"
        [criteria]="[search()]"
      >
        @for (row of list.shown(); track row) {
          <ion-item>{{ row }}</ion-item>
        }
      </mlo-list>
    </ion-content>
  `,
})
class OrdersPage {
  readonly rows = signal<number[] | undefined>(undefined);
  readonly hasFailed = signal(false);
  readonly search = signal('');
  readonly refresh = vi.fn(() => Promise.resolve());
  readonly list = viewChild.required(MarloListComponent);
}

it('loads more rows while scrolling, starts again after a search, explains an empty list, and can always be refreshed', async () => {
  const page = TestBed.createComponent(OrdersPage);
  const element = page.nativeElement as HTMLElement;
  const found = async (selector: string) => {
    await page.whenStable();
    return Array.from(element.querySelectorAll(selector), ({ textContent }) => textContent.trim());
  };
  const refresher = () => element.querySelector<HTMLIonRefresherElement>('ion-content > ion-refresher')!;

  expect(await found('.mask ion-spinner')).toHaveLength(1);
  expect(refresher().disabled).toBe(true);

  page.componentInstance.rows.set(Array.from({ length: 45 }, (_, i) => i));
  expect(await found('ion-list ion-item')).toHaveLength(30);
  const complete = vi.fn(() => Promise.resolve());
  const end = element.querySelector('ion-infinite-scroll')!;
  end.complete = complete;
  end.dispatchEvent(new CustomEvent('ionInfinite'));
  expect(await found('ion-list ion-item')).toHaveLength(40);
  expect(complete).toHaveBeenCalled();

  page.componentInstance.list().startOverBelow(2);
  expect(await found('ion-list ion-item')).toHaveLength(32);
  const scroller = await element.querySelector('ion-content')!.getScrollElement();
  scroller.scrollTop = 500;
  page.componentInstance.search.set('1');
  expect(await found('ion-list ion-item')).toHaveLength(30);
  expect(scroller.scrollTop).toBe(0);

  page.componentInstance.rows.set([]);
  expect(await found('ion-list')).toEqual([]);
  expect(await found('.nothing-here p')).toEqual(['No Orders', 'Drag down to refresh']);

  page.componentInstance.hasFailed.set(true);
  expect(await found('.nothing-here')).toEqual(['The list on this device could not be read']);
  refresher().complete = complete;
  refresher().dispatchEvent(new CustomEvent('ionRefresh'));
  expect(page.componentInstance.refresh).toHaveBeenCalledOnce();

  const left = refresher() as unknown as { gesture?: { enable(isEnabled: boolean): void } };
  page.destroy();
  left.gesture = undefined;
  await vi.waitFor(() => left.gesture!.enable(true)); // as Ionic does once the refresher has closed
});
