import { Component, computed, inject, input } from '@angular/core';
import { LineMode } from '../../infrastructure/enums/orders';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';

const lineTypes: Record<LineMode, { description: string; longDescription: string; picture: string }> = {
  [LineMode.notAssigned]: { description: 'OTHER', longDescription: 'Other / Not Assigned', picture: 'unknown' },
  [LineMode.labour]: { description: 'LABOUR', longDescription: 'Labour', picture: 'labour' },
  [LineMode.materials]: { description: 'MATERIAL', longDescription: 'Materials', picture: 'materials' },
  [LineMode.plantHire]: { description: 'PLANT', longDescription: 'Plant Hire', picture: 'plant' },
  [LineMode.sundry]: { description: 'SUNDRY', longDescription: 'Sundry Items', picture: 'sundry' },
  [LineMode.subContract]: { description: 'SUB-CON.', longDescription: 'Sub-Contractor Cost', picture: 'subcontract' },
};

/** The cost type of a document line, as a short name and a picture. A tap shows the full name. */
@Component({
  selector: 'mlo-line-type-chip',
  template: `
    <button type="button" (click)="showDetail($event)">
      @if (lineType(); as type) {
        <span>{{ type.description }}</span>
        <img [src]="'assets/img/line-types/' + type.picture + '.png'" alt="" />
      }
    </button>
  `,
  styleUrl: './mlo-line-type-chip.component.css',
})
export class MarloLineTypeChipComponent {
  private readonly alerts = inject(MarloAlertService);
  readonly lineMode = input<LineMode>();

  protected readonly lineType = computed(() => {
    const mode = this.lineMode();
    return mode === undefined ? undefined : lineTypes[mode];
  });

  protected async showDetail(event: Event): Promise<void> {
    event.stopPropagation(); // the chip may be in a row that responds to taps itself
    await this.alerts.tell('Line Type', this.lineType()?.longDescription ?? '');
  }
}
