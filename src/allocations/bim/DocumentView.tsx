import { useEffect, useState } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { getBIMDocLatestVersion, getViewableToken, keepViewableToken } from '#/data/queryapi/bimDocuments'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { loadViewerFiles, startViewer } from './modelViewer'
import { buildViewerUrn, versionIn } from './viewerAddress'
import './DocumentView.css'

const VIEWER = 'viewerDiv'

/** Takes each step only as long as the worker is here: nothing follows one that ends later. */
type WhileHere = <Result>(step: Promise<Result>) => Promise<Result>

/** Says why there is nothing to see, and leaves the page. */
function giveUp(body: string): void {
  void DialogStore.open({ title: 'Error', body })
  RouteStore.pop()
}

interface Opened {
  accessToken: string
  address: string
}

async function openDocument(
  projectId: string,
  documentId: string,
  whileHere: WhileHere,
): Promise<Opened | undefined> {
  await whileHere(loadViewerFiles())
  const token = await whileHere(getViewableToken())
  if (!token) return void giveUp('bim360.cannotGenerateViewableToken')
  keepViewableToken(token)
  const answer = await whileHere(getBIMDocLatestVersion(projectId, documentId))
  const version = versionIn(answer.body?.BIM360Document?.latestVersion ?? '')
  if (!version) {
    AppStore.logError(new Error('Cannot load BIM360 Document'), { result: answer })
    return void giveUp('bim360.cannotGetLatestVersion')
  }
  return { accessToken: token.access_token, address: buildViewerUrn(documentId, version) }
}

type BimRoute = RouteProps<'/autodesk/view/bimProject/:bimProjectId/bimDocument/:bimDocId'>

/** A model of a project, in the viewer of its host. */
export function DocumentView({ match }: BimRoute) {
  const { bimProjectId, bimDocId } = match.params
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  const [tries, setTries] = useState(0)

  useEffect(() => {
    let isHere = true
    let end: (() => void) | undefined
    const whileHere: WhileHere = (step) =>
      new Promise((resolve, reject) =>
        step.then(
          (result) => isHere && resolve(result),
          (error: unknown) => isHere && reject(error),
        ),
      )
    openDocument(bimProjectId, bimDocId, whileHere).then(
      (opened) => {
        setState('shown')
        if (opened)
          end = startViewer({
            ...opened,
            elementId: VIEWER,
            onFailure(reason) {
              console.error('load doc failed', reason)
              giveUp('bim360.fileTypeNotSupported')
            },
          })
      },
      (error: unknown) => {
        console.error('[gt]: The model viewer could not be loaded:', error)
        setState('failed')
      },
    )
    return () => {
      isHere = false
      end?.()
    }
  }, [bimProjectId, bimDocId, tries])

  const retry = () => {
    setState('loading')
    setTries(tries + 1)
  }
  return (
    <Screen title="Document" rememberScroll location={match.url}>
      <Screen.Content isLoading={state === 'loading'}>
        {state === 'failed' ? <FailedList onRetry={retry} /> : <div id={VIEWER} className="forge-viewer" />}
      </Screen.Content>
    </Screen>
  )
}
