import type { PhotoType } from '../../infrastructure/enums/documents';
import type { Photo } from './photo';

/** The data URL prefix of stored photos, without the comma. It is sent in a field of its own. */
export const imageDataFormat = 'data:image/jpeg;base64';

/** The document that photos are sent with. */
interface PhotographedDocument {
  staffReference: string;
  photoType: PhotoType;
  /** Also names the files that the back office makes of the photos. */
  documentNumber: string;
  /** Its place in the request, from 0. */
  documentPosition: number;
}

/** The back office's file name for a photo, by the photo's index in the document. */
export function fileNameOf(documentNumber: string, place: number): string {
  return place ? `${documentNumber}_${place + 1}` : documentNumber;
}

/** The picture alone, as Base64. */
export function pictureIn({ imageData }: Photo): string {
  return imageData.slice(imageDataFormat.length + 1);
}

/** A document's photos as they are sent. */
export function createRequestPhotos(photos: readonly Photo[], document: PhotographedDocument) {
  const { staffReference, photoType, documentNumber, documentPosition } = document;
  return photos.map((photo, i) => ({
    targetFileName: fileNameOf(documentNumber, i),
    imageDataFormat,
    photo: {
      photoType,
      dateTaken: photo.dateTaken,
      imageData: pictureIn(photo),
      selected: false,
      uuid: null,
      companyUuid: null,
      documentUuid: null,
      documentType: null,
    },
    staffReference,
    photoType,
    documentNumber,
    documentPosition,
  }));
}
