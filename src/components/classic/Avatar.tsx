import { useState } from 'react'
import { tss, type TextSizeName } from '#/foundation/theme'
import { initials } from '../initials'
import { Icon } from './Icon'
import { Typography } from './Typography'

/** Diameters in rem. */
export const avatarSizes: Record<TextSizeName, number> = {
  small: 3,
  medium: 4,
  large: 6,
  xlarge: 8,
  xxlarge: 9,
  ultra: 14,
}

export interface AvatarProps {
  imageUrl?: string | null
  /** The name: for the initials, and beside the circle. */
  text?: string
  size?: TextSizeName
  /** Of the name; the circle then lines up with its first line. */
  textSize?: TextSizeName
  hideText?: boolean
  isSelected?: boolean
  noWrap?: boolean
}

/** A round picture of a person or an asset. */
export function Avatar({
  imageUrl,
  text,
  size = 'medium',
  textSize,
  hideText = false,
  isSelected = false,
  noWrap = false,
}: AvatarProps) {
  const { classes, cx } = useStyles({ size, textSize })
  return (
    <div className={classes.avatar}>
      <div className={cx(classes.circle, isSelected && classes.selected)}>
        <Content {...{ imageUrl, text, size }} />
      </div>
      {text && !hideText && (
        <Typography size={textSize ?? size} noWrap={noWrap} className={classes.name} dataTestId="avatar-name">
          {text}
        </Typography>
      )}
    </div>
  )
}

function Content({ imageUrl, text, size }: Required<Pick<AvatarProps, 'size'>> & AvatarProps) {
  const [loaded, setLoaded] = useState<string>()
  const { classes, cx } = useStyles({ size })
  const placeholder = <Icon name="avatar" color="hint" size={avatarSizes[size]} />

  if (imageUrl) {
    const isLoaded = loaded === imageUrl
    return (
      <>
        {!isLoaded && placeholder}
        <img
          key={imageUrl}
          src={imageUrl}
          alt={text ?? ''}
          className={cx(classes.image, isLoaded && classes.loaded)}
          onLoad={() => setLoaded(imageUrl)}
        />
      </>
    )
  }
  if (text) {
    return (
      <Typography size={size === 'medium' ? 'small' : size} color="inherit" noPadding>
        {size === 'small' ? initials(text).slice(0, 1) : initials(text)}
      </Typography>
    )
  }
  return placeholder
}

const useStyles = tss
  .withName('Avatar')
  .withParams<{ size: TextSizeName; textSize?: TextSizeName }>()
  .create(({ theme, size, textSize }) => {
    const { azureRadiance, gallery } = theme.palette.brand
    const diameter = `${avatarSizes[size]}rem`
    return {
      avatar: { display: 'flex', alignItems: textSize ? 'flex-start' : 'center', minWidth: 0 },
      circle: {
        position: 'relative',
        display: 'flex',
        flexShrink: 0,
        alignItems: 'center',
        justifyContent: 'center',
        width: diameter,
        height: diameter,
        marginTop: textSize && `${theme.typography[textSize].paddingTop ?? 0}rem`,
        overflow: 'hidden',
        background: gallery,
        borderRadius: '50%',
      },
      selected: { boxShadow: `0 0 0 2px ${gallery}, 0 0 0 5px ${azureRadiance.main}` },
      image: {
        position: 'absolute',
        inset: 0,
        width: '100%',
        height: '100%',
        objectFit: 'cover',
        opacity: 0,
      },
      loaded: { opacity: 1, transition: 'opacity 0.3s' },
      name: { minWidth: 0, marginLeft: '1rem' },
    }
  })
