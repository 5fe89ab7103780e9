import { Component, computed, inject, input } from '@angular/core';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { ScreenOrientation } from '../../../platform/screen-orientation';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { DayGridComponent } from '../calendar/day-grid.component';
import type { DiaryEntry } from '../entry/diary-entry';
import { DiaryEntryType } from '../entry/entry-type';

/** All details of an entry, with a calendar of its day. */
@Component({
  selector: 'app-entry-details',
  imports: [DayGridComponent, MloDatePipe],
  template: `
    <h2>{{ entry().purpose }}</h2>
    <p>
      {{ entry().startDate | mloDate: 'EEEE, dd MMMM yyyy' }}<br />
      @if (entry().allDay) {
        All day
      } @else {
        from {{ entry().startDate | mloDate: 'HH:mm' }} to {{ entry().endTime }}
      }
    </p>
    @if (!isLandscape()) {
      <div class="day"><app-day-grid [entry]="entry()" /></div>
    }
    <dl>
      <div>
        <dt>Category</dt>
        <dd><i [style.background]="entry().color"></i>{{ entry().entryTypeDescription }}</dd>
      </div>
      @if (entry().companyRef) {
        <div>
          <dt>Company</dt>
          <dd>{{ entry().companyRef }}</dd>
        </div>
      }
      @if (entry().refNo) {
        <div>
          <dt>{{ contractLabel() }}</dt>
          <dd>{{ showsFunctionType() ? entry().functionType : '' }} {{ entry().refNo }}</dd>
        </div>
      }
      @if (showAddress()) {
        <div>
          <dt>Address</dt>
          <dd>{{ entry().addressJoined || '(none)' }}</dd>
        </div>
      }
      <div>
        <dt>Notes</dt>
        <dd [innerHTML]="notes()"></dd>
      </div>
    </dl>
  `,
  styleUrl: './entry-details.component.css',
})
export class EntryDetailsComponent {
  private readonly company = inject(MarloCompanyService).currentCompany;
  protected readonly isLandscape = inject(ScreenOrientation).isLandscape;

  readonly entry = input.required<DiaryEntry>();

  protected readonly notes = computed(() => String(this.entry().notesHTML) || '(none)');
  protected readonly showAddress = computed(() => this.entry().isTask && !!this.company()?.showAddressOnTasks);
  /** For tasks, only if the company uses minor works. */
  protected readonly showsFunctionType = computed(() => !this.entry().isTask || !!this.company()?.useMinorWorks);
  protected readonly contractLabel = computed(() => {
    const { entryType, isOpportunity, isTask } = this.entry();
    if (isOpportunity) return 'Opportunity';
    if (isTask) return 'Contract / Opportunity';
    return entryType.toUpperCase() === DiaryEntryType.progressNote ? 'Quote' : 'Contract';
  });
}
