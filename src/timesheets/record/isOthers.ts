import { isMe } from '#/state/isMe'

type By = { userId: number } | null

/** Somebody else has changed it last, or written it. */
export const isOthers = ({ modifiedBy, createdBy }: { modifiedBy: By; createdBy: By }): boolean => {
  const by = modifiedBy ?? createdBy
  return !!by && !isMe(by)
}
