import { useEffect, type CSSProperties, type ReactNode } from 'react'
import { loadCaptionFont } from '~/modules/create/shortVideos/captions/burning/captionFont'
import { usualFont, type CaptionStyle } from '~/modules/create/shortVideos/captions/captionLooks'
import { effectTextStyle } from '~/modules/create/shortVideos/captions/effects'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { CaptionPreviewText } from './CaptionPreviewText'

type Props = { name: string; style: CaptionStyle; isChosen: boolean; onChoose: () => void; children?: ReactNode }

function spokenStyle({ emphasis, accent, effect }: CaptionStyle): CSSProperties {
  if (emphasis === 'box')
    return {
      background: accent,
      color: readableOn(accent),
      padding: '0 .25em',
      borderRadius: '.16em',
      textShadow: 'none',
    }
  return {
    color: emphasis === 'none' ? undefined : accent,
    ...(emphasis === 'size' && { fontSize: '1.3em' }),
    ...(emphasis === 'underline' && { textDecoration: 'underline', textUnderlineOffset: '.2em' }),
    ...(emphasis === 'tilt' && { display: 'inline-block', rotate: '-4deg' }),
    ...effectTextStyle(effect),
  }
}

/** In the place of a film, so that light letters and dark fields are both seen. */
const film = '#3d5148'

/** A look with an ordinary and a spoken word. */
export function LookTile({ name, style, isChosen, onChoose, children }: Props) {
  const { t } = useTranslation('glinto')
  const { outline, box, color, fontFamily = usualFont, fontWeight = '700' } = style
  useEffect(() => void loadCaptionFont(style), [style])
  return (
    <li className="relative grid gap-1.5">
      <button
        type="button"
        aria-pressed={isChosen}
        aria-label={name}
        onClick={onChoose}
        style={{ background: film }}
        className={classes(
          'flex h-18 items-center justify-center rounded-md text-lg',
          isChosen && 'ring-2 ring-primary ring-offset-2 ring-offset-card',
        )}
      >
        <span
          style={{
            color,
            fontFamily: fontFamily === 'monospace' ? fontFamily : `"${fontFamily}", sans-serif`,
            fontWeight,
            ...(box && { background: box, padding: '.1em .4em', borderRadius: '.2em' }),
            ...(outline && { WebkitTextStroke: `.14em ${outline}`, paintOrder: 'stroke fill' }),
          }}
        >
          <CaptionPreviewText segment={{ text: t('captions.sample', 'pure') }} style={style} />{' '}
          <span style={spokenStyle(style)}>
            <CaptionPreviewText
              segment={{ text: t('captions.sampleSpoken', 'cobalt') }}
              style={style.emphasis === 'none' ? style : { textTransform: style.textTransform }}
            />
          </span>
        </span>
      </button>
      <span className={classes('truncate text-xs', isChosen ? 'font-medium' : 'text-muted-foreground')}>{name}</span>
      {children}
    </li>
  )
}
