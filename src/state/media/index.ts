export {
  fileExtension,
  fileNameFromUrl,
  getPdfViewerUrl,
  openDirections,
  openDocument,
  setPdfViewerUrl,
} from './documents'
export { mergeImagesVertically } from './mergeImages'
export {
  arePicturesComing,
  bringPictures,
  capturePhoto,
  pickImages,
  pickPictures,
  picturesHaveCome,
  readFileInput,
  usePicturesComing,
  type PickedImage,
  type PhotoSource,
} from './pictures'
export { getWatchedPosition, startPositionWatch, stopPositionWatch } from './positionWatch'
