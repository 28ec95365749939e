import type { ComponentProps } from 'react'
import { classNames } from '#/components/kit/classNames'
import './SvgIcon.css'

interface SvgIconProps extends ComponentProps<'svg'> {
  /** Of the kit's set or the app's own, as text or as an address that holds it. */
  picture: string
}

/** What is inside the one `<svg>` of a picture. */
const shapesOf = (picture: string) => picture.slice(picture.indexOf('>') + 1, picture.lastIndexOf('<'))
const groundOf = (picture: string) => /viewBox=["']([^"']+)/.exec(picture)?.[1]

/** A picture as large as the text around it, without the kit's element: a list may show thousands. */
export const SvgIcon = ({ picture, className, ...svg }: SvgIconProps) => (
  <svg
    {...svg}
    viewBox={groundOf(picture)}
    className={classNames('icon', className)}
    aria-hidden="true"
    dangerouslySetInnerHTML={{ __html: shapesOf(picture) }}
  />
)
