import { useRef, useState, type ReactElement, type ReactNode } from 'react'
import { Transition } from 'react-transition-group'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { Icon } from './Icon'
import type { IconName } from './iconPictures'
import { Typography } from './Typography'

export interface AccordionItemProps {
  /** A translation key. */
  title: string
  icon?: IconName
  count?: number
  initiallyOpen?: boolean
  toggled?: (isOpen: boolean) => void
  children: ReactElement
}

const collapseDuration = 300

/** Titled sections that fold; sections left out by a condition may stand among the children as `false`. */
export function Accordion({ children }: { children?: ReactNode }) {
  return <div>{children}</div>
}

Accordion.Item = AccordionItem

function AccordionItem({ title, icon, count, initiallyOpen, toggled, children }: AccordionItemProps) {
  const [isOpen, setIsOpen] = useState(initiallyOpen ?? false)
  const section = useRef<HTMLElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const { classes, cx } = useStyles()

  const toggle = () => {
    setIsOpen(!isOpen)
    toggled?.(!isOpen)
  }

  return (
    <section ref={section} aria-label={`accordion-${title}`}>
      <button type="button" className={classes.header} aria-expanded={isOpen} onClick={toggle}>
        {icon && <Icon name={icon} color="hint" />}
        <Typography className={classes.title}>
          {t(title)}
          {count ? ` (${count})` : ''}
        </Typography>
        <Icon name="viewLess" color="hint" className={cx(classes.arrow, !isOpen && classes.closedArrow)} />
      </button>
      <Transition
        in={isOpen}
        nodeRef={content}
        timeout={collapseDuration}
        mountOnEnter
        unmountOnExit
        onEntered={() =>
          section.current?.scrollIntoView({ behavior: 'smooth', block: 'start', inline: 'nearest' })
        }
      >
        {(state) => (
          <div
            ref={content}
            className={cx(classes.content, (state === 'entering' || state === 'entered') && classes.open)}
          >
            <div className={classes.clip}>{children}</div>
          </div>
        )}
      </Transition>
    </section>
  )
}

const useStyles = tss.withName('Accordion').create(({ theme }) => {
  const line = `1px solid ${theme.palette.brand.gallery}`
  return {
    header: {
      display: 'flex',
      alignItems: 'center',
      gap: '2rem',
      width: '100%',
      minHeight: '7rem',
      padding: '1rem 2rem',
      font: 'inherit',
      color: theme.palette.brand.mineShaft,
      textAlign: 'left',
      background: theme.palette.brand.white,
      border: 0,
      borderBottom: line,
      cursor: 'pointer',
    },
    title: { flex: 1 },
    arrow: { transition: `transform ${collapseDuration}ms` },
    closedArrow: { transform: 'rotate(180deg)' },
    content: {
      display: 'grid',
      gridTemplateRows: '0fr',
      transition: `grid-template-rows ${collapseDuration}ms ease-out`,
    },
    open: { gridTemplateRows: '1fr', borderBottom: line },
    clip: { minHeight: 0, overflow: 'hidden' },
  }
})
