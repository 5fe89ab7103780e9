const longSide = 1920;
const shortSide = 1080;

interface Size {
  readonly width: number;
  readonly height: number;
}

interface Crop extends Size {
  readonly x: number;
  readonly y: number;
}

/** The size to which a picture must be reduced, or null if it is small enough. */
export function reducedSize({ width, height }: Size): Size | null {
  const limit = {
    width: width > height ? longSide : shortSide,
    height: height > width ? longSide : shortSide,
  };
  return width > limit.width || height > limit.height ? limit : null;
}

/** The part in the middle of a picture that fills the frame without distortion. */
export function cropToFill(picture: Size, frame: Size): Crop {
  const scale = Math.max(frame.width / picture.width, frame.height / picture.height);
  const width = frame.width / scale;
  const height = frame.height / scale;
  return { x: (picture.width - width) / 2, y: (picture.height - height) / 2, width, height };
}
