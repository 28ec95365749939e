import { AppStore } from '#/state/stores/AppStore'

type By = { userId: number } | null

/** Somebody else has changed it last, or written it. */
export const isOthers = ({ modifiedBy, createdBy }: { modifiedBy: By; createdBy: By }): boolean => {
  const by = modifiedBy ?? createdBy
  return !!by && Number(by.userId) !== Number(AppStore.user?.user_id)
}
