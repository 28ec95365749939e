/*
 * Lays out an asset as labelled rows, with its picture above them if it has one. The card holds no
 * state of its own; whether the picture is open at full size is known only to the picture
 * component.
 */
import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { ImageModal } from '#/components/classic/ImageModal'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { TagList } from '#/components/classic/TagList'
import type { Asset } from '#/data/queryapi/records'
import './AssetDetailsCard.css'

/**
 * Two suppliers named A and B give 'A, B'; an empty list gives an empty text.
 */
const names = (records: readonly { name: string }[]) => records.map(({ name }) => name).join(', ')

/** What is known of an asset; it comes without one while that loads. */
export function AssetDetailsCard({ asset }: { asset?: Asset }) {
  // Must come before the record is taken apart, which would throw on undefined.
  if (!asset) return <SkeletonLines />
  const { name, properties, tags, profile_image: picture } = asset
  // The properties may be missing, so they are read with care, but suppliers, attachments and tags
  // must be arrays. With no tags the row gets false in place of an empty TagList.
  return (
    <>
      {picture && <Picture name={name} url={picture} />}
      <DetailRowList
        rows={[
          { label: 'asset.name', text: name },
          { label: 'asset.description', text: asset.description },
          { label: 'asset.registration_number', text: asset.registration_number },
          { label: 'asset.make', text: properties?.make },
          { label: 'asset.model', text: properties?.model },
          { label: 'asset.serial_number', text: properties?.serial_number },
          { label: 'asset.number_reading', text: properties?.number_reading },
          { label: 'asset.suppliers', text: names(asset.suppliers) },
          { label: 'asset.attachments', text: names(asset.asset_attachments) },
          { label: 'asset.tags', text: tags.length > 0 && <TagList tags={tags} /> },
        ]}
      />
    </>
  )
}

/**
 * Mounted only when there is an address for the picture. Its open state lives here, so opening it
 * does not render the rows again.
 */
function Picture({ name, url }: { name: string; url: string }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button type="button" className="asset-picture" onClick={() => setOpen(true)}>
        <Avatar imageUrl={url} text={name} size="ultra" hideText />
      </button>
      <ImageModal isOpen={isOpen} onClose={() => setOpen(false)} image={{ name, url }} hideOptions />
    </>
  )
}
