import { Component, computed, inject } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { OpportunityDraft } from './opportunity-draft';

/** The "Dates" tab: due dates and project dates. Once there is a quotation, it sets the project dates. */
@Component({
  selector: 'app-opportunity-dates',
  imports: [IonCheckbox, MarloDatePickerComponent, MarloFormFieldComponent, MloDatePipe],
  template: `
    @for (due of dueDates; track due.id) {
      <mlo-date-picker
        class="day"
        clear
        placeholder="Choose..."
        [id]="due.id"
        [label]="due.name"
        [value]="due.day()"
        (valueChange)="due.day.set($event)"
      />
      <mlo-form-field class="third" label="Complete">
        <ion-checkbox
          [aria-label]="due.name + ' complete'"
          [checked]="due.isDone()"
          (ionChange)="due.isDone.set($event.detail.checked)"
        />
      </mlo-form-field>
    }
    @for (date of projectDates; track date.name) {
      @if (hasQuote()) {
        <mlo-form-field [label]="date.name">
          <span class="shown">{{ date.day() | mloDate: settings().dateDisplayFormat }}</span>
        </mlo-form-field>
      } @else {
        <mlo-date-picker
          clear
          placeholder="Choose..."
          [label]="date.name"
          [value]="date.day()"
          (valueChange)="date.day.set($event)"
        />
      }
    }
  `,
  styleUrl: './editor-fields.css',
  styles: `
    :host > .day {
      grid-column: span 8;
    }
  `,
  host: { class: 'mlo-form' },
})
export class OpportunityDatesComponent {
  private readonly draft = inject(OpportunityDraft);
  protected readonly settings = inject(MarloAppService).appSettings;

  protected readonly dueDates = [
    this.dueDate('returnDate', 'Return Date', 'returnDate', 'returnDone'),
    this.dueDate('decisionDate', 'Decision Date', 'decisionDate', 'decisionDone'),
    this.dueDate('closeDate', 'Estimated Close Date', 'estimatedCloseDate', 'closeDone'),
  ];
  protected readonly projectDates = [
    { name: 'Project Start', day: this.draft.day('startDate') },
    { name: 'Project End', day: this.draft.day('endDate') },
  ];
  protected readonly hasQuote = computed(() => !!this.draft.opportunity().quoteNumber);

  private dueDate(
    id: string,
    name: string,
    day: 'returnDate' | 'decisionDate' | 'estimatedCloseDate',
    done: 'returnDone' | 'decisionDone' | 'closeDone',
  ) {
    return { id, name, day: this.draft.day(day), isDone: this.draft.field(done) };
  }
}
