import { ApprovalErrorMode } from '../../../infrastructure/enums/approvals';
import { TransactionType } from '../../../infrastructure/enums/documents';
import { compare } from '../../../infrastructure/utils/money';
import type { ApprovalDocumentLine } from '../document/approval-document-line';

/** A value of a line and the budget for it. */
interface Figures {
  readonly title: string;
  readonly thisValue: number;
  readonly expectedValue: number;
  /** To date, this document included. */
  readonly totalValue?: number;
}

function figuresOf(line: ApprovalDocumentLine, mode: ApprovalErrorMode): Figures {
  switch (mode) {
    case ApprovalErrorMode.rate:
      return { title: 'Rate', thisValue: line.itemCostRate, expectedValue: line.expectedRate };
    case ApprovalErrorMode.cost:
      return {
        title: 'Cost',
        thisValue: line.itemCostTotal,
        expectedValue: line.expectedPrice,
        totalValue: line.costInvoicedOrOrderedToDate,
      };
    case ApprovalErrorMode.qty:
      return {
        title: 'Quantity',
        thisValue: line.hoursOrQuantity,
        expectedValue: line.expectedQty,
        totalValue: line.qtyInvoicedOrOrderedToDate,
      };
  }
}

/** Whether a line's rate, cost or quantity is over budget. Never true if the value or its budget is 0. */
export function breaksBudget(line: ApprovalDocumentLine, mode: ApprovalErrorMode): boolean {
  const { thisValue, expectedValue, totalValue = thisValue } = figuresOf(line, mode);
  return thisValue !== 0 && expectedValue !== 0 && compare(totalValue, expectedValue) > 0;
}

interface Explanation extends Figures {
  readonly thisDetail?: string;
  readonly expectedDetail?: string;
  readonly totalDetail?: string;
  readonly exception?: string;
}

const documents: Record<string, string> = {
  [TransactionType.invoice]: 'Invoice',
  [TransactionType.timeSheet]: 'Time Sheet',
  [TransactionType.certificate]: 'Certificate',
};

/** Explains how a line exceeds its budget, worded for the type of document. */
export function explainBudget(
  line: ApprovalDocumentLine,
  mode: ApprovalErrorMode,
  transactionType: string,
): Explanation {
  const figures = figuresOf(line, mode);
  const { title } = figures;
  const isRate = mode === ApprovalErrorMode.rate;
  if (transactionType === TransactionType.purchaseOrder || transactionType === TransactionType.worksOrder)
    return {
      ...figures,
      thisDetail: 'Amount on this Order',
      expectedDetail: 'Amount Budgeted',
      totalDetail: 'Previous orders plus this one',
      exception: isRate
        ? 'The Rate on this order exceeds the Budgeted Rate.'
        : `Approving this order would mean the total ${title} ordered exceeds the original Budgeted ${title}.`,
    };

  const document = documents[transactionType];
  if (!document) return figures;
  const basis = line.purchaseOrderNumber === '0' ? 'Budgeted' : 'Ordered';
  return {
    ...figures,
    thisDetail: `Amount on this ${document}`,
    expectedDetail: `Amount ${basis}`,
    totalDetail: `Previous ${document}s plus this one`,
    exception: isRate
      ? `The Rate on this ${document} exceeds the ${basis.toLowerCase()} Rate.`
      : `Approving this ${document} would mean the total ${title} processed exceeds the ${basis.toLowerCase()} ${title}.`,
  };
}
