import type { PhotoType } from '../../infrastructure/enums/documents';
import type { Photo } from './photo';

/** Head of the data URL of a stored photo, without the comma. It travels beside the picture. */
const imageDataFormat = 'data:image/jpeg;base64';

/** The document that photos are sent with. */
interface PhotographedDocument {
  staffReference: string;
  photoType: PhotoType;
  /** Also names the files that the back office makes of the photos. */
  documentNumber: string;
  /** Its place in the request, from 0. */
  documentPosition: number;
}

/** A document's photos as they are sent. */
export function createRequestPhotos(photos: readonly Photo[], document: PhotographedDocument) {
  const { staffReference, photoType, documentNumber, documentPosition } = document;
  return photos.map(({ dateTaken, imageData }, i) => ({
    targetFileName: i ? `${documentNumber}_${i + 1}` : documentNumber,
    imageDataFormat,
    photo: {
      photoType,
      dateTaken,
      imageData: imageData.slice(imageDataFormat.length + 1),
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
