import { afterRenderEffect, Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart as Drawing,
  DoughnutController,
  Legend,
  LinearScale,
  Title,
} from 'chart.js';
import { getCssVariable } from '../../../infrastructure/utils/colours';
import { MarloLayoutService } from '../../../services/app/marlo-layout.service';
import type { Chart } from './charts';

Drawing.register(ArcElement, BarController, BarElement, CategoryScale, DoughnutController, Legend, LinearScale, Title);
Object.assign(Drawing.defaults, { animation: false, events: [], locale: 'en-GB', maintainAspectRatio: false });

/** Draws a chart as wide as its container. */
@Component({
  selector: 'app-chart',
  template: '<canvas #canvas role="img" [attr.aria-label]="chart().label"></canvas>',
  styles: `
    :host {
      display: block;
      position: relative;
      min-width: 0;
      height: 15rem;
      color: var(--ion-text-color);
      font-size: var(--mlo-text-small);
    }
  `,
})
export class ChartComponent {
  readonly chart = input.required<Chart>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly layout = inject(MarloLayoutService);

  constructor() {
    afterRenderEffect(onCleanup => {
      this.layout.isDark(); // a canvas ignores CSS, so redraw it when the theme changes
      const canvas = this.canvas().nativeElement;
      const { color, fontFamily: family, fontSize } = getComputedStyle(canvas);
      Object.assign(Drawing.defaults, { color, borderColor: getCssVariable('--ion-color-medium') });
      Object.assign(Drawing.defaults.font, { family, size: parseFloat(fontSize) });
      const drawing = new Drawing(canvas, this.chart().config);
      onCleanup(() => drawing.destroy());
    });
  }
}
