import type { CSSProperties } from 'react'
import type { CaptionStyle } from '~/modules/create/shortVideos/captions/captionLooks'
import type { CaptionSegment } from '~/modules/create/shortVideos/captions/captions'
import { styledText } from '~/modules/create/shortVideos/captions/drawCaption'

type Props = {
  segment: Pick<CaptionSegment, 'text'> | undefined
  style: Pick<CaptionStyle, 'textTransform' | 'gradient'>
}

/** What is read, with the letters and colours of a look. */
export function CaptionPreviewText({ segment, style }: Props) {
  if (!segment) return null
  const { gradient } = style
  const filled: CSSProperties | undefined = gradient && {
    backgroundImage: `linear-gradient(${gradient.angle}deg, ${gradient.from}, ${gradient.to})`,
    backgroundClip: 'text',
    WebkitBackgroundClip: 'text',
    WebkitTextFillColor: 'transparent',
  }
  return <span style={filled}>{styledText(segment.text, style)}</span>
}
