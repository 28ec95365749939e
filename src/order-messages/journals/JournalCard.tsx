import { Card } from '#/components/classic/Card'
import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { Typography } from '#/components/classic/Typography'
import { Divider } from '#/components/kit/Divider'
import type { JournalEntry } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { JournalSubmittedCaption } from './JournalSubmittedCaption'

const longest = 300

export const JournalCard = ({ journal, onClick }: { journal: JournalEntry; onClick: () => void }) => (
  <Card dataTestId="journal-card" onClick={onClick}>
    {journal.comment && (
      <Typography color="primary" className="journal-card-comment">
        {journal.comment.length > longest ? `${journal.comment.slice(0, longest)} ...` : journal.comment}
      </Typography>
    )}
    <JournalSubmittedCaption date={journal.dateAdded} name={journal.actionedBy} />
    <Divider className="journal-card-divider" />
    <button type="button" className="journal-card-view">
      <LabelledIcon name="eye" color="hint" text={t('View')} />
    </button>
  </Card>
)
