import { CurrencyPipe, DecimalPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { sum } from '../../../infrastructure/utils/money';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { employeeNames, storedEmployees } from '../../../services/reference/stored-employees';
import { showRates } from '../sheet/pay-rules';
import type { TimeSheet } from '../sheet/time-sheet';

/** The hours of a sheet line by line, with rates and totals where the company lets them be seen. */
@Component({
  selector: 'mlo-time-sheet-summary',
  imports: [CurrencyPipe, DecimalPipe, IonSpinner, MloDatePipe],
  template: `
    @if (!employees()) {
      <div class="mask"><ion-spinner /></div>
    } @else if (!timeSheet().lines.length) {
      <p class="nothing-here">This Time Sheet has no Lines</p>
    } @else {
      <table>
        <thead>
          <tr>
            <td></td>
            <th class="number">Qty</th>
            @if (showRates()) {
              <th class="number">Rate</th>
              <th class="number">Total</th>
            }
          </tr>
        </thead>
        <tbody>
          @for (line of timeSheet().lines; track line.uuid) {
            <tr>
              <td>
                <div>{{ line.date | mloDate: settings().dateDisplayFormat }}</div>
                <div>{{ names().get(line.employeeId) }}</div>
                <div>{{ line.description }}</div>
              </td>
              <td class="number">{{ line.hours | number: '1.2-2' }}</td>
              @if (showRates()) {
                <td class="number">{{ line.rate }}</td>
                <td class="number">{{ line.total | currency: 'GBP' }}</td>
              }
            </tr>
          }
        </tbody>
        <tfoot>
          <tr>
            <th class="number">Total</th>
            <td class="number">{{ tsQty() | number: '1.2-2' }}</td>
            @if (showRates()) {
              <td class="number" colspan="2">{{ tsTotal() | currency: 'GBP' }}</td>
            }
          </tr>
        </tfoot>
      </table>
    }
  `,
  styleUrl: './mlo-time-sheet-summary.component.css',
})
export class MarloTimeSheetSummaryComponent {
  private readonly company = inject(MarloCompanyService).currentCompany;
  protected readonly employees = storedEmployees();
  protected readonly settings = inject(MarloAppService).appSettings;

  readonly timeSheet = input.required<TimeSheet>();

  protected readonly names = employeeNames(this.employees);
  protected readonly showRates = computed(() => showRates(this.timeSheet(), this.company()!, this.employees() ?? []));
  protected readonly tsQty = computed(() => sum(this.timeSheet().lines.map(({ hours }) => hours)));
  protected readonly tsTotal = computed(() => sum(this.timeSheet().lines.map(({ total }) => total)));
}
