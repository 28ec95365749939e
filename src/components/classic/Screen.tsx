import { IonProgressBar } from '@ionic/react'
import { useLayoutEffect, useRef, type CSSProperties, type ReactNode } from 'react'
import { type LeaveQuestion, RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard, useLeaveQuestion } from '#/state/navigation/useLeaveGuard'
import { findChildOfType } from '#/util/childrenOfType'
import { useDocumentTitle } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { IconButton } from './IconButton'
import { PullToRefresh } from './PullToRefresh'
import { AppBarButtons, Content, Header, SubToolbar, ToolbarButtons } from './ScreenSlots'
import { ToolbarFilterPanel, type ToolbarFilters } from './ToolbarFilterPanel'
import { Typography } from './Typography'
import { classNames } from '../kit/classNames'
import './Screen.css'

export interface ScreenProps {
  /** A translation key. */
  title?: string
  /** Shown as it is, without a `title`. */
  rawTitle?: ReactNode
  /** The route's path: the scroll position is kept under it. */
  location?: string
  rememberScroll?: boolean
  hideBackButton?: boolean
  /** The way back from this page, also for the phone's and the browser's back. */
  onBackButtonPress?: () => void
  /** Asks before the page is left, whichever way, as long as it has something to lose. */
  onLeave?: LeaveQuestion | false
  /** Other pages lie over its app bar. */
  isShallow?: boolean
  /** What stands here is being sent: it shows that, and nothing can be added that would not go along. */
  waiting?: boolean
  /** Turns on the pull to refresh. */
  onRefresh?: () => Promise<unknown> | void
  toolbarFilters?: ToolbarFilters
  style?: CSSProperties
  /** Slots; whatever else stands among them is not shown. */
  children?: ReactNode
}

/** The page frame of the first generation. */
export function Screen({
  title,
  rawTitle,
  location = '',
  rememberScroll = false,
  hideBackButton = false,
  onBackButtonPress,
  onLeave,
  isShallow = false,
  waiting = false,
  onRefresh,
  toolbarFilters,
  style,
  children,
}: ScreenProps) {
  const content = useRef<HTMLDivElement>(null)
  const shownTitle = title ? t(title) : rawTitle
  useLeaveGuard(onBackButtonPress)
  useLeaveQuestion(onLeave)

  useDocumentTitle(typeof shownTitle === 'string' ? shownTitle : undefined)

  useLayoutEffect(() => {
    if (!rememberScroll) return
    const restoring = setTimeout(() => RouteStore.restoreScroll(location, content), 1)
    return () => {
      clearTimeout(restoring)
      RouteStore.saveScroll(location, content)
    }
  }, [rememberScroll, location])

  const subToolbar = findChildOfType(children, SubToolbar)
  return (
    <div className="screen" style={style}>
      <header
        className={classNames('screen-app-bar', subToolbar && 'flat', hideBackButton && 'inset')}
        style={{ zIndex: isShallow ? 1 : 100 }}
      >
        {!hideBackButton && (
          <IconButton
            name="back"
            label={t('error.back')}
            dataTestId="screen-goBack"
            onClick={() => RouteStore.back()}
          />
        )}
        <Typography isTitle size="xlarge" className="screen-title">
          {shownTitle}
        </Typography>
        {findChildOfType(children, AppBarButtons) ?? <AppBarButtons />}
      </header>
      {findChildOfType(children, Header)}
      {subToolbar}
      {toolbarFilters && (
        <ToolbarFilterPanel
          key={[...toolbarFilters.filters, toolbarFilters.defaultDate].join()}
          {...toolbarFilters}
          route={location}
          scrollRef={content}
        />
      )}
      {onRefresh && <PullToRefresh onRefresh={onRefresh} contentRef={content} />}
      <main ref={content} className="screen-content" inert={waiting}>
        {findChildOfType(children, Content) ?? <Content />}
      </main>
      {findChildOfType(children, ToolbarButtons)}
      {waiting && <IonProgressBar type="indeterminate" className="screen-waiting" />}
    </div>
  )
}

Screen.AppBarButtons = AppBarButtons
Screen.Header = Header
Screen.SubToolbar = SubToolbar
Screen.Content = Content
Screen.ToolbarButtons = ToolbarButtons
Screen.ActionBarButtons = ToolbarButtons
