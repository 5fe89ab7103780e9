import { ApprovalAction } from '../../src/app/infrastructure/enums/approvals.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { flag, listOf, number, oneOf, orNull, text } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, bareRefusal, message, Refusal } from '../message.ts';
import { attachmentsOf } from '../samples/attachments.ts';
import { type ChainedDocument, hasBeenApproved, nextApprovers, removeFromChain, sign } from './approval-chains.ts';

/** All actions but "email", which has an endpoint of its own. */
const actions = Object.fromEntries(Object.entries(ApprovalAction).filter(([name]) => name !== 'email'));

export const approvalsArea: Area = {
  /** Documents that the user has submitted or is an approver of. */
  [Endpoint.getApprovals]: message({ companyId: number }, ({ body, device: { user }, office }) => {
    const me = user.settings.staffReference;
    return {
      approvals: office
        .booksFor(user, body.companyId)
        .approvals.filter(
          ({ submitterUserID, approvalUsers }) =>
            submitterUserID === me || approvalUsers.some(({ approvalChainUserID }) => approvalChainUserID === me),
        )
        .map(({ lines: _, ...document }) => ({
          ...document,
          nextApprovers: nextApprovers(document as never).join(', '),
        })),
    };
  }),

  [Endpoint.downloadApprovalDocument]: message(
    { companyId: number, documentSource: orNull(number), sourceDocumentID: number },
    ({ body, device, office }) => ({
      approvalDocumentDetails: documentFor(body, office.booksFor(device.user, body.companyId)).lines,
    }),
  ),

  [Endpoint.performApprovalAction]: message(
    {
      companyId: number,
      approvalActions: listOf({
        approveListID: number,
        approveListRowVersion: number,
        approvalAction: oneOf(actions),
        approvalNote: orNull(text),
      }),
    },
    ({ body: { companyId, approvalActions }, device: { user }, office }) => {
      const books = office.booksFor(user, companyId);
      const { approveListID, approveListRowVersion, approvalAction, approvalNote } = approvalActions[0]!;
      const document = books.approvals.find(other => other.approveListID === approveListID);
      if (!document) throw new Refusal('Comments=This document is no longer waiting for approval');
      if (document.approveListRowVersion !== approveListRowVersion)
        return bareRefusal(`Comments=${document.documentNumber} has been changed by another user`);
      act(approvalAction, document, user.settings.staffReference, approvalNote ?? '', books);
      return {};
    },
    ({ body: { approvalActions } }) => [
      ...(approvalActions.length === 1 ? [] : [`${approvalActions.length} actions at once`]),
      ...(approvalActions.some(({ approvalNote }) => approvalNote === '') ? ['an empty note'] : []),
    ],
  ),

  [Endpoint.emailPurchaseOrder]: message(
    { companyId: number, emailAddress: text, purchaseOrderNumber: text },
    ({ body: { companyId, emailAddress, purchaseOrderNumber }, device, office }) => {
      const { approvals } = office.booksFor(device.user, companyId);
      const document = approvals.find(({ documentNumber }) => documentNumber === purchaseOrderNumber);
      if (!document || !hasBeenApproved(document)) throw new Refusal('Comments=This order has not been approved');
      if (emailAddress.endsWith('.invalid')) throw new Refusal(`Comments=${emailAddress} does not take mail`);
      return {};
    },
  ),

  [Endpoint.getApprovalAttachmentList]: message(
    { companyId: number, sourceDocumentID: number, documentSource: orNull(number) },
    ({ body, device, office }) => ({
      files: attachmentsOf(documentFor(body, office.booksFor(device.user, body.companyId))).map(
        ({ content: _, ...file }) => file,
      ),
    }),
  ),

  [Endpoint.downloadBrimleyAttachment]: message(
    { companyId: number, documentSource: orNull(number), sourceDocumentId: number, wantedFile: text, isQORN: flag },
    ({ body, device, office }) => {
      const { documentSource, sourceDocumentId: sourceDocumentID, wantedFile } = body;
      const document = documentFor({ documentSource, sourceDocumentID }, office.booksFor(device.user, body.companyId));
      const file = attachmentsOf(document).find(
        ({ fileName, fileExtension, isQORN }) => fileName + fileExtension === wantedFile && isQORN === body.isQORN,
      );
      if (!file) throw new Refusal(`Comments=${wantedFile} no longer exists`);
      return { fileContent: file.content() };
    },
  ),
};

function documentFor(
  { documentSource, sourceDocumentID }: Pick<ChainedDocument, 'sourceDocumentID'> & { documentSource: number | null },
  { approvals }: Books,
): ChainedDocument {
  const document = approvals.find(
    other => other.documentSource === documentSource && other.sourceDocumentID === sourceDocumentID,
  );
  if (!document) throw new Refusal('Comments=This document is no longer waiting for approval');
  return document;
}

function act(action: number, document: ChainedDocument, userId: string, note: string, books: Books): void {
  switch (action) {
    case ApprovalAction.approve:
      return sign(document, userId, 'Approved', note, books);
    case ApprovalAction.finalApprove:
      return sign(document, userId, 'Final Approval', note, books);
    case ApprovalAction.reject:
      return sign(document, userId, 'Rejected', note, books);
    case ApprovalAction.complete:
      if (!hasBeenApproved(document)) throw new Refusal(`Comments=${document.documentNumber} has yet to be approved`);
      return removeFromChain(document, books);
    case ApprovalAction.recall: {
      const order = books.purchaseOrders.find(({ poNumber }) => poNumber === document.documentNumber);
      if (order) Object.assign(order, { rowVersion: order.rowVersion + 1, documentChecked: false });
      return removeFromChain(document, books);
    }
  }
}
