import { textColors, type TextColor, type TextSizeName } from '#/foundation/theme'
import { iconPictures, type IconName } from './iconPictures'
import './Icon.css'

/** In rem of 8 px. */
const iconSizes: Record<TextSizeName, number> = {
  small: 2,
  medium: 2.5,
  large: 3,
  xlarge: 4,
  xxlarge: 6,
  ultra: 10,
}

export interface IconProps {
  name: IconName
  /** A size name, or a number of rem. */
  size?: TextSizeName | number
  color?: TextColor
  className?: string
  dataTestId?: string
}

/** What is inside the one `<svg>` of a picture; all of the set are drawn on the same ground. */
const shapesOf = (picture: string) => picture.slice(picture.indexOf('>') + 1, picture.lastIndexOf('<'))

/** A picture of the app's own set, by name. A list may show thousands: it is drawn without the kit's element. */
export function Icon({ name, size = 'large', color, className = '', dataTestId }: IconProps) {
  return (
    <svg
      viewBox="0 0 512 512"
      className={`icon ${className}`}
      style={{
        fontSize: `${typeof size === 'number' ? size : iconSizes[size]}rem`,
        color: color && textColors[color],
      }}
      data-testid={dataTestId}
      aria-hidden="true"
      dangerouslySetInnerHTML={{ __html: shapesOf(iconPictures[name]) }}
    />
  )
}
