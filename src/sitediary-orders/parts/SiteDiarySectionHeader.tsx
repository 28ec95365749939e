import { GlobalButton } from '#/components/classic/GlobalButton'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import './parts.css'

interface SiteDiarySectionHeaderProps {
  /** A translation key. */
  text: string
  /** With an arrow that tells it; a section without one doesn't fold. */
  isExpanded?: boolean
  onExpand?: () => void
  button?: { buttonText: string; onClick: () => void }
}

/** Over one section of a diary. */
export function SiteDiarySectionHeader(props: SiteDiarySectionHeaderProps) {
  const { text, isExpanded, onExpand, button } = props
  const title = <Typography size="xlarge">{t(text)}</Typography>
  return (
    <div className="site-diary-section-header">
      {isExpanded === undefined ? (
        title
      ) : (
        <button type="button" aria-expanded={isExpanded} onClick={onExpand}>
          {title}
          <Icon name="dropDown" color="hint" className={isExpanded ? 'turned' : ''} />
        </button>
      )}
      {button && <GlobalButton variant="ghost" noSidePadding {...button} />}
    </div>
  )
}
