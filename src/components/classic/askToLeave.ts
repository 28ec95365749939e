import { DialogStore } from '#/state/stores/DialogStore'

/** Before changes are left behind that nobody keeps. True when the user wants it so. */
export const askToLeave = (): Promise<boolean> =>
  DialogStore.open({
    title: 'dialog.backHeader',
    body: 'dialog.backMessage',
    hint: 'dialog.backSecondary',
    OKButton: 'dialog.leave',
    hasCancel: true,
  })
