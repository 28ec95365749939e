import { arePicturesComing } from '#/state/media'
import { DialogStore } from '#/state/stores/DialogStore'

/** Before a page is left that nobody keeps. True when there is nothing to lose, or the user wants it so. */
export const mayLeave = async (hasChanges: boolean): Promise<boolean> =>
  (!hasChanges && !arePicturesComing()) ||
  DialogStore.open({
    title: 'dialog.backHeader',
    body: 'dialog.backMessage',
    hint: 'dialog.backSecondary',
    OKButton: 'dialog.leave',
    hasCancel: true,
  })
