import { DialogStore } from '#/state/stores/DialogStore'

export const confirmSubmission = (): Promise<boolean> =>
  DialogStore.open({
    title: 'dockets.confirmSubmit.title',
    body: 'dockets.confirmSubmit.message',
    OKButton: 'Submit',
    hasCancel: true,
  })
