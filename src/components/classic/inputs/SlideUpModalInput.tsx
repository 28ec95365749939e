import { reaction } from 'mobx'
import {
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type CSSProperties,
  type ReactNode,
} from 'react'
import { flushSync } from 'react-dom'
import { keyframes } from 'tss-react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { tss } from '#/foundation/theme'
import { appBarHeight } from '../appBarHeight'
import { Portal } from '../Portal'
import { slideTime, slidingShield } from '../slidingOverlay'
import { InputFrameContext } from './InputFrame'

export interface SlideUpModalInputProps<Value> {
  /** An `InputFrame`, or what stands on one: its focus and its clear icon are seen to here. */
  children: ReactNode
  /** The panel's content; it reports the value that the user chooses. */
  component: (content: { onChange: (value: Value) => void }) => ReactNode
  /** The panel's footer. */
  footerButtons: (footer: { onCancel: () => void; onSelect: () => void }) => ReactNode
  /** Nothing is chosen when the user selects before the content has reported a value. */
  onChange: (value: Value | undefined) => void
  closeOnComponentValueChange?: boolean
  onInputClear?: () => void
  openOnMount?: boolean
  onFocusChange?: (isFocused: boolean) => void
  /** The panel has gone, whether something was chosen or not. */
  onClosed?: () => void
}

const barHeight = `(${appBarHeight}rem + var(--ion-safe-area-top, 0px))`
/** Where it slides from, and back to. */
const awayBy = (distance: string) => ({ '--away': `calc(${distance})` }) as CSSProperties

/** An input that a tap lifts to the top of the page, over a panel with its choices. */
export function SlideUpModalInput<Value>(props: SlideUpModalInputProps<Value>) {
  const { children, component, footerButtons, onChange, onInputClear, openOnMount = false, onClosed } = props
  const place = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const [slideState, setSlideState] = useState<'closed' | 'open' | 'closing'>('closed')
  const [inputBounds, setInputBounds] = useState(() => new DOMRect())
  const [selectedValue, setSelectedValue] = useState<Value>()
  const tellClosed = useEffectEvent(() => onClosed?.())
  const { classes, cx } = useStyles()

  const open = () => {
    setInputBounds(place.current!.getBoundingClientRect())
    setSelectedValue(undefined)
    setSlideState('open')
  }
  const close = () => setSlideState('closing')

  useLayoutEffect(() => {
    if (openOnMount) open()
    // Only when it comes.
    // oxlint-disable-next-line react/exhaustive-deps
  }, [])

  useEffect(() => {
    if (slideState === 'open') {
      panel.current!.focus()
      // The panel goes with its page.
      return reaction(() => RouteStore.actionId, close)
    }
    if (slideState !== 'closing') return
    const closing = setTimeout(() => {
      flushSync(() => setSlideState('closed'))
      place.current?.querySelector('button')?.focus({ preventScroll: true })
      tellClosed()
    }, slideTime)
    return () => clearTimeout(closing)
  }, [slideState])

  const clear = () => {
    onInputClear?.()
    close()
  }
  const changeFocus = (isFocused: boolean) => {
    props.onFocusChange?.(isFocused)
    if (isFocused && slideState !== 'open') open()
  }
  const input = (
    <InputFrameContext
      value={{
        isPicker: true,
        isFocused: slideState === 'open',
        onFocusChange: changeFocus,
        onClear: onInputClear && clear,
      }}
    >
      {children}
    </InputFrameContext>
  )
  if (slideState === 'closed') return <div ref={place}>{input}</div>

  const select = (value: Value) => {
    setSelectedValue(value)
    if (props.closeOnComponentValueChange) close()
    onChange(value)
  }
  const { top, left, right, height } = inputBounds
  const isClosing = slideState === 'closing'
  const motion = isClosing && classes.closing
  return (
    <>
      <div ref={place} style={{ height }} />
      <Portal onBack={close}>
        <div className={cx(classes.cover, isClosing && classes.leaving)}>
          <div className={classes.appBar} onClick={close} />
          <div
            className={cx(classes.input, motion)}
            style={{
              ...awayBy(`${top}px - ${barHeight}`),
              paddingLeft: left,
              paddingRight: window.innerWidth - right,
            }}
          >
            {input}
          </div>
          <div
            ref={panel}
            role="dialog"
            aria-modal
            tabIndex={-1}
            className={cx(classes.panel, motion)}
            style={awayBy('100%')}
          >
            <div className={classes.content}>{component({ onChange: select })}</div>
            <div className={classes.footer} data-testid="buttons-container">
              {footerButtons({
                onCancel: close,
                onSelect: () => {
                  onChange(selectedValue)
                  close()
                },
              })}
            </div>
          </div>
        </div>
      </Portal>
    </>
  )
}

const slideIn = keyframes({ from: { transform: 'translateY(var(--away))' } })
const slideOut = keyframes({ to: { transform: 'translateY(var(--away))' } })

const useStyles = tss.withName('SlideUpModalInput').create(({ theme }) => {
  const { brand } = theme.palette
  const animation = `${slideIn} ${slideTime}ms ease-out`
  const line = `1px solid ${brand.silver}`
  return {
    cover: {
      position: 'fixed',
      inset: 0,
      display: 'flex',
      flexDirection: 'column',
      '&::after': slidingShield,
    },
    leaving: { '&::after': { pointerEvents: 'auto' } },
    appBar: { flexShrink: 0, height: `calc(${barHeight})` },
    input: {
      zIndex: 1,
      flexShrink: 0,
      paddingBottom: '1rem',
      background: brand.white,
      // Some pages have a lower bar.
      boxShadow: `0 -1rem ${brand.white}`,
      animation,
    },
    panel: {
      display: 'flex',
      flex: 1,
      flexDirection: 'column',
      minHeight: 0,
      background: brand.alabaster,
      outline: 'none',
      animation,
    },
    closing: { animation: `${slideOut} ${slideTime}ms ease-out forwards` },
    content: { display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0, borderTop: line },
    footer: {
      display: 'flex',
      flexShrink: 0,
      alignItems: 'center',
      boxSizing: 'border-box',
      minHeight: '8rem',
      paddingBottom: 'calc(var(--ion-safe-area-bottom, 0px) / 2)',
      borderTop: line,
    },
  }
})
