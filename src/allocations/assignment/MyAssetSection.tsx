/*
 * Draws a heading and one tappable row with the picture and name of an asset. The picture has an
 * empty `alt`, as the name stands right beside it. The caller decides where the tap leads.
 */
import { AvatarImage } from '#/components/kit/AvatarImage'
import { ListRow } from '#/components/kit/ListRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'

interface MyAssetSectionProps {
  name: string
  avatarUrl: string | null | undefined
  onClick: () => void
}

/** What the worker was given for the shift. */
export const MyAssetSection = ({ name, avatarUrl, onClick }: MyAssetSectionProps) => (
  <>
    <SectionHeader text={t('assets.myasset')} />
    <ListRow
      title={
        <span className="assignment-person">
          <AvatarImage src={avatarUrl} alt="" />
          {name}
        </span>
      }
      onClick={onClick}
    />
  </>
)
