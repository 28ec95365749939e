import type { ComponentType } from 'react'
import { SiteDiaryLoader } from './SiteDiaryLoader'

interface OfDiary {
  match: { params: { id: string } }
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
