import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useInnerWidth } from '~/shared/ui/useInnerWidth'
import { DocumentReader } from './DocumentReader'
import {
  type DocumentPageSettings,
  type MarginPlace,
  marginTexts,
  pageFields,
  pageFieldValues,
  paperOf,
} from '~/shared/writing/document/pageSettings'
import { MarginTexts } from './MarginTexts'

type Props = { html: string; settings: DocumentPageSettings; name: string }

const perInch = 96

/** A text as it stands on its paper, as wide as there is room. It is only looked at, so its pages run on. */
export function PaperView({ html, settings, name }: Props) {
  const { i18n } = useTranslation()
  const place = useRef<HTMLDivElement>(null)
  const { width: room, isMeasured } = useInnerWidth(place)
  const [width = 0, height = 0] = paperOf(settings).map((inches) => inches * perInch)
  const { marginTop, marginRight, marginBottom, marginLeft, pageColor } = settings
  const values = pageFieldValues({ title: name, page: 1, pages: 1, language: i18n.language })
  const line = (margin: MarginPlace) => (
    <div
      className="absolute grid grid-cols-3 gap-4 text-[12px]/4 text-[#535a6a]"
      style={{
        insetInline: `${marginLeft * perInch}px ${marginRight * perInch}px`,
        ...(margin === 'header'
          ? { top: (marginTop * perInch) / 2 - 8 }
          : { bottom: (marginBottom * perInch) / 2 - 8 }),
      }}
    >
      <MarginTexts
        texts={marginTexts(settings, margin, 1).map((text) =>
          text.replaceAll(pageFields, (_, field: string) => values[field.toLowerCase()] ?? ''),
        )}
      />
    </div>
  )
  return (
    <div ref={place}>
      <div className="w-full">
        {isMeasured && (
          <div
            className="relative mx-auto rounded-xs shadow-md [&_.document-text]:text-[11pt]/[1.5]!"
            style={{
              zoom: Math.min(1, room / width),
              width,
              minHeight: height,
              boxSizing: 'border-box',
              padding: [marginTop, marginRight, marginBottom, marginLeft].map((inches) => `${inches}in`).join(' '),
              background: pageColor || '#ffffff',
            }}
          >
            {line('header')}
            <DocumentReader content={html} />
            {line('footer')}
          </div>
        )}
      </div>
    </div>
  )
}
