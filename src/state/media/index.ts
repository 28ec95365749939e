export {
  fileExtension,
  fileNameFromUrl,
  getPdfViewerUrl,
  openDirections,
  openDocument,
  openPdf,
  setPdfViewerUrl,
} from './documents'
export { mergeImagesVertically } from './mergeImages'
export {
  capturePhoto,
  pickImages,
  pickPictures,
  readFileInput,
  takePhoto,
  type ImageRecord,
  type PhotoSource,
} from './pictures'
export { getWatchedPosition, startPositionWatch, stopPositionWatch } from './positionWatch'
