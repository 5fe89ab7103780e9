import { TestBed } from '@angular/core/testing';
import { a } from '../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { MarloAttachmentService } from './marlo-attachment.service';
import { Photo } from './photo';

const aPhoto = (uuid: string) => a(Photo, { uuid, documentUuid: 'order', imageData: `data:image/jpeg;base64,${uuid}` });

it('writes new photos, deletes removed ones, and touches no other', async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  const database = await openAppDatabase();
  const company = (await openCompanies()).currentCompany()!;
  const attachments = TestBed.inject(MarloAttachmentService);
  const save = async (...photos: Photo[]) =>
    database.executeTogether(
      attachments.replaceForDocument('order', await attachments.getKeysForDocument('order'), photos),
    );
  await database.executeTogether(attachments.replaceForDocument('other', [], [aPhoto('X')]));

  await save(aPhoto('B'), aPhoto('A'), aPhoto('C'));
  const keys = await attachments.getKeysForDocument('order');
  expect(keys.map(({ uuid, imageData }) => [uuid, imageData])).toEqual([
    ['B', ''],
    ['A', ''],
    ['C', ''],
  ]);

  // Photos that were opened without their image data keep it.
  await save(keys[0]!, keys[2]!, aPhoto('D'));
  const stored = await attachments.getForDocument('order');
  expect(stored).toEqual(
    ['B', 'C', 'D'].map(uuid => expect.objectContaining({ uuid, companyUuid: company.uuid }) as unknown),
  );
  expect(await attachments.getPicture('C')).toBe(aPhoto('C').imageData);
  expect(await attachments.getPicture('A')).toBe('');

  await save();
  expect(await attachments.getForDocument('order')).toEqual([]);
  expect(await attachments.getForDocument('other')).toHaveLength(1);
});
