import type { ComponentType } from 'react'
import { SiteDiaryLoader } from './SiteDiaryLoader'

/** What a page of the diary's routes is given. */
export interface OfDiary<Params = unknown> {
  match: { params: { id: string } & Params }
}

/** Makes a page of a route show as soon as the stores hold the diary that it names. */
export const inDiary = <Props extends OfDiary>(Page: ComponentType<Props>) =>
  function DiaryPage(props: Props) {
    return (
      <SiteDiaryLoader siteDiaryId={props.match.params.id}>
        <Page {...props} />
      </SiteDiaryLoader>
    )
  }
