import { Component, type ElementRef, input, signal, viewChild } from '@angular/core';
import { IonButton, IonButtons } from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';

/** At this zoom factor, the whole photo is visible. */
const minZoom = 1;
const maxZoom = 5;

/** A full-screen photo. Its modal needs the CSS class "mlo-transparent". */
@Component({
  selector: 'app-image-preview',
  imports: [IonButton, IonButtons, MarloCloseButtonComponent, MarloIconComponent],
  template: `
    <ion-buttons>
      <mlo-close-button />
      <ion-button aria-label="Zoom out" (click)="zoom(false)">
        <mlo-icon slot="icon-only" [name]="['fas', 'search-minus']" />
      </ion-button>
      <ion-button aria-label="Zoom in" (click)="zoom(true)">
        <mlo-icon slot="icon-only" [name]="['fas', 'search-plus']" />
      </ion-button>
    </ion-buttons>
    <div #view class="view" (touchstart)="pinch($event, true)" (touchmove)="pinch($event)">
      @if (dataURI()) {
        <img alt="Photo" [src]="dataURI()" [style.width.%]="zoomFactor() * 100" [style.height.%]="zoomFactor() * 100" />
      }
    </div>
  `,
  styleUrl: './image-preview.page.css',
})
export class ImagePreviewPage {
  private readonly view = viewChild.required<ElementRef<HTMLElement>>('view');

  /** A JPEG data URL. */
  readonly dataURI = input('');

  protected readonly zoomFactor = signal(minZoom);
  private fingerDistance = 0;

  protected zoom(zoomIn: boolean): void {
    const { clientWidth, clientHeight } = this.view().nativeElement;
    this.zoomTo(zoomIn ? maxZoom : minZoom, clientWidth / 2, clientHeight / 2);
  }

  /** Two fingers zoom. Native scrolling handles a single finger. */
  protected pinch(event: TouchEvent, begins = false): void {
    const [one, other] = Array.from(event.touches);
    if (!one || !other) return;
    event.preventDefault();
    const distance = Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
    if (!begins) {
      const { left, top } = this.view().nativeElement.getBoundingClientRect();
      const middle = [(one.clientX + other.clientX) / 2 - left, (one.clientY + other.clientY) / 2 - top] as const;
      this.zoomTo(this.zoomFactor() * (distance / this.fingerDistance), ...middle);
    }
    this.fingerDistance = distance;
  }

  /** Zooms so that the point (x, y) of the view stays in place. */
  private zoomTo(factor: number, x: number, y: number): void {
    const view = this.view().nativeElement;
    const next = Math.min(Math.max(factor, minZoom), maxZoom);
    const growth = next / this.zoomFactor();
    const left = (view.scrollLeft + x) * growth - x;
    const top = (view.scrollTop + y) * growth - y;
    this.zoomFactor.set(next);
    requestAnimationFrame(() => view.scrollTo({ left, top, behavior: 'instant' }));
  }
}
