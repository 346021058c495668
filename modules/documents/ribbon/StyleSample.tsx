import type { CSSProperties } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ParagraphStyle } from './paragraphStyles'

type Props = { style: ParagraphStyle; scale: number; themeVars?: CSSProperties }

const pixelsPerPoint = 4 / 3
/** So large is a name of one letter that fills the sample; longer words leave less for each. */
const room = 135

/** A kind of paragraph by its name, drawn as documents draw it: on white, in the dark theme, too. */
export function StyleSample({ style: { tag: Tag, sizePt, bold, label }, scale, themeVars }: Props) {
  const { t } = useTranslation('editor')
  const name = t(label.key, label.english)
  const fontSize = Math.min(sizePt * pixelsPerPoint * scale, room / name.length)
  return (
    <span className="document-text flex size-full items-center justify-center bg-white p-1" style={themeVars}>
      <Tag
        role="presentation"
        className="m-0! border-0! bg-transparent! p-0! leading-none! whitespace-nowrap!"
        style={{ fontSize, fontWeight: bold ? 700 : undefined }}
      >
        {name}
      </Tag>
    </span>
  )
}
