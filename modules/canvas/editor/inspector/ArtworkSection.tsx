import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ArtworkColor, artworkColors, recolored } from '~/modules/canvas/artwork/artworkColors'
import { differenceOf, extractSvgTexts, setSvgText } from '~/modules/canvas/artwork/svgTexts'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { replaceWords } from '~/modules/canvas/text/replaceWords'
import { familyNameOf } from '~/modules/canvas/text/textPatch'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { useObservable } from '~/shared/editor/observable'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Textarea } from '~/shared/ui/Textarea'
import { InspectorSection } from './InspectorSection'
import { useElementChange } from './useElementChange'
import { useDesignSwatches } from './useDesignSwatches'

const mostShown = 24

type ArtworkText = {
  key: string
  text: string
  font: string
  write: (words: string) => ElementPatch
  element: CanvasElement
}

const fontOf = (family = '', size: string | number = '') =>
  [familyNameOf(family), size && Math.round(Number.parseFloat(String(size)) * 10) / 10].filter(Boolean).join(' · ')

/** The texts of an illustration, whether they are elements of their own or stand in a drawing. */
function textsOf(elements: CanvasElement[]): ArtworkText[] {
  return elements.flatMap((element): ArtworkText[] => {
    const { id, type, text = '', fontFamily, fontSize, svgContent } = element
    if (type === 'text') {
      const write = (words: string) => {
        const { words: changed, ...span } = differenceOf(text, words)
        return replaceWords(element, span, changed)
      }
      return [{ key: id, text, font: fontOf(fontFamily, fontSize), write, element }]
    }
    if (!svgContent?.includes('<text')) return []
    return extractSvgTexts(svgContent).map((item) => ({
      key: `${id} ${item.index}`,
      text: item.text,
      font: fontOf(item.fontFamily, item.fontSize),
      write: (words) => ({ svgContent: setSvgText(svgContent, item.index, words) }),
      element,
    }))
  })
}

type WordsProps = { label: string; text: string; disabled: boolean; onWrite: (words: string) => void }

/** Writes when the person is done: all of it is one step. */
function WordsField({ label, text, disabled, onWrite }: WordsProps) {
  const [words, setWords] = useState(text)
  const finish = () => words !== text && onWrite(words)
  return <Textarea label={label} rows={1} value={words} disabled={disabled} onChange={setWords} onBlur={finish} />
}

/** The few colours of an illustration in place of its many shapes, and the words that stand in it. */
export function ArtworkSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { store, state } = useCanvasEditor().design
  const pages = useObservable(store.pages)
  const swatches = useDesignSwatches()
  const { pageId } = useObservable(state)
  const all = withMembers(
    pages.find(({ id }) => id === pageId)?.elements ?? [],
    elements.map(({ id }) => id),
  )
  const { canChange, change, changeLive, settle } = useElementChange(all, { fill: '' })
  /** While a colour is picked the others keep their places, even if two of them have become the same. */
  const [picking, setPicking] = useState<ReturnType<typeof artworkColors> & { key: string; next: string }>()
  const { parts, colors } = picking ?? artworkColors(all)
  const texts = textsOf(all).slice(0, mostShown)
  if (!colors.length && !texts.length) return null
  const pick = ({ key, parts: wanted }: ArtworkColor, next: string) => {
    setPicking({ parts, colors, key, next })
    changeLive((element) => recolored(element, parts, wanted, next))
  }
  const finish = () => {
    setPicking(undefined)
    settle()
  }
  return (
    <>
      {colors.length > 0 && (
        <InspectorSection title={t('artwork.colors', 'Colors')}>
          <div className="flex flex-wrap">
            {colors.slice(0, mostShown).map((color) => (
              <ColorPicker
                key={color.key}
                hideLabel
                onlySwatch
                disabled={!canChange}
                label={t('colors.replace', 'Replace {{color}}', { color: color.name })}
                value={picking?.key === color.key ? picking.next : color.color}
                swatches={swatches}
                onChange={(next) => pick(color, next)}
                onCommit={finish}
              />
            ))}
          </div>
        </InspectorSection>
      )}
      {texts.length > 0 && (
        <InspectorSection title={t('artwork.texts', 'Texts')}>
          {texts.map(({ key, text, font, write, element }) => (
            <WordsField
              key={`${key} ${text}`}
              label={font || t('artwork.text', 'Text')}
              text={text}
              disabled={!canChange}
              onWrite={(words) => change((one) => (one.id === element.id ? write(words) : {}))}
            />
          ))}
        </InspectorSection>
      )}
    </>
  )
}
