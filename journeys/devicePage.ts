/*
 * Gathers functions from the app's state, data and device modules, unchanged, and hangs them on
 * the page's global object. Scripts that are evaluated in the page can then call them by the bare
 * name `device`.
 */
import { openDirections, openDocument } from '../src/state/media/documents'
import { mergeImagesVertically } from '../src/state/media/mergeImages'
import { fetchFileBlob, uploadFile } from '#/data/files/uploadFile'
import { pickPhotos } from '#/device/camera'
import { chooseFiles } from '#/device/fileInput'
import { files } from '#/device/files'
import { currentPosition, locationPermission, watchPosition } from '#/device/location'
import { getDevicePlatform } from '#/device/platform'
import { readQrCodes } from '#/device/qrReader'
import { secureVault } from '#/device/vault'

/** The phone's abilities on a bare page, where a journey can use them one by one. */
export const device = {
  chooseFiles,
  currentPosition,
  fetchFileBlob,
  files,
  locationPermission,
  mergeImagesVertically,
  openDirections,
  openDocument,
  pickPhotos,
  getDevicePlatform,
  readQrCodes,
  secureVault,
  uploadFile,
  watchPosition,
}

// An exported constant is no global; without this, evaluated scripts would not find it.
Object.assign(globalThis, { device })
