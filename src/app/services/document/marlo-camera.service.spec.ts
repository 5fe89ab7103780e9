import { TestBed } from '@angular/core/testing';
import { provideToasts } from '../../../testing/toasts';
import { CameraFailReason } from '../../infrastructure/enums/documents';
import { Camera, CameraFailure, PictureCancelled } from '../../platform/camera';
import { type MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloCameraService } from './marlo-camera.service';

it.each([
  ['there is no camera', new CameraFailure(CameraFailReason.NoCamera), ['No Camera Detected']],
  ['the app may not use it', new CameraFailure(CameraFailReason.NotAuthorised), ['Not Authorised']],
  ['the user leaves without a picture', new PictureCancelled(), []],
  ['it can not be read', new Error('The source image could not be decoded.'), ["Couldn't Read the Picture"]],
])('returns no picture if %s', async (_, failure, told) => {
  vi.spyOn(console, 'log').mockReturnValue();
  const error = vi.fn<MarloToastsService['error']>();
  TestBed.configureTestingModule({
    providers: [{ provide: Camera, useValue: { take: () => Promise.reject(failure) } }, provideToasts({ error })],
  });
  expect(await TestBed.inject(MarloCameraService).getAndResizePicture('camera', vi.fn())).toBeNull();
  expect(error.mock.calls.map(([title]) => title)).toEqual(told);
});
