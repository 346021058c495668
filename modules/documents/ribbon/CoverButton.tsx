import { BookImage, ChevronDown } from 'lucide-react'
import type { CSSProperties } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import { type CoverLook, coverLooks, coverMarkup } from '~/modules/documents/schema/cover/coverNode'
import { coverOf, removeCover, setCover } from '~/modules/documents/schema/cover/setCover'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { leadingColors, useBrandSwatches } from '~/shared/brand/brandColors'
import { fontsOfSettings } from '~/shared/brand/brandKits'
import { useDefaultBrandLogo } from '~/shared/brand/useBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { RibbonPopover } from './RibbonPopover'

/** The logo as large as a cover shows it; none where it cannot be read. */
async function fittedLogo(src: string) {
  const picture = Object.assign(new Image(), { src })
  try {
    await picture.decode()
  } catch {
    return undefined
  }
  const { naturalWidth, naturalHeight } = picture
  if (!naturalWidth || !naturalHeight) return undefined
  const share = Math.min(180 / naturalWidth, 56 / naturalHeight)
  return { src, width: Math.round(naturalWidth * share), height: Math.round(naturalHeight * share) }
}

/** Has the document begin with a page of its own, in the colours and with the logo of the workspace. */
export function CoverButton() {
  const { t } = useTranslation('editor')
  return (
    <RibbonPopover icon={BookImage} label={t('ribbon.coverPage', 'Cover Page')} caret={ChevronDown}>
      {(close) => <CoverChoices onDone={close} />}
    </RibbonPopover>
  )
}

export function CoverChoices({ onDone }: { onDone: () => void }) {
  const { t, i18n } = useTranslation('editor')
  const { editor, name, project } = useDocumentEditor()
  const isThere = useTextPart(editor, ({ doc }) => coverOf(doc) !== undefined)
  const { data: swatches } = useBrandSwatches(project.workspace_id)
  const colors = leadingColors(swatches).map(({ value }) => value)
  const { branding } = useWorkspaceBranding()
  const logoUrl = useDefaultBrandLogo().logoUrl ?? branding.logo_url
  const names: Record<CoverLook, string> = {
    arches: t('cover.arches', 'Arches'),
    column: t('cover.column', 'Column'),
    frame: t('cover.frame', 'Frame'),
    hills: t('cover.hills', 'Hills'),
  }
  const begin = async (look: CoverLook) => {
    onDone()
    const logo = logoUrl ? await fittedLogo(logoUrl) : undefined
    if (editor.isDestroyed) return
    const day = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'long' }).format(new Date())
    setCover(editor, {
      look,
      colors: colors.slice(0, 3),
      title: name,
      subtitle: t('cover.subtitle', 'Subtitle'),
      below: [branding.company_name, day].filter(Boolean).join(' · '),
      logo,
      family: fontsOfSettings({ branding }).heading,
    })
  }
  return (
    <>
      <div className="grid w-max grid-cols-2 gap-3">
        {coverLooks.map((look) => (
          <button
            key={look}
            type="button"
            onClick={() => void begin(look)}
            className="group/cover grid gap-1 rounded-md p-1 text-center text-xs hover:bg-hover"
            {...keepFocus}
          >
            <CoverSample look={look} colors={colors.slice(0, 3)} title={name} />
            {names[look]}
          </button>
        ))}
      </div>
      {isThere && (
        <div className="mt-2 border-t pt-2">
          <Button
            size="sm"
            variant="ghost"
            {...keepFocus}
            onClick={() => {
              removeCover(editor)
              onDone()
            }}
          >
            {t('cover.remove', 'Remove cover page')}
          </Button>
        </div>
      )}
    </>
  )
}

const sampleWidth = 112

/** The page itself, small. */
function CoverSample({ look, colors, title }: { look: CoverLook; colors: string[]; title: string }) {
  const { settings } = useDocumentEditor()
  const { width, height, top, right, bottom, left, contentAreaHeight } = pageGeometry(useObservable(settings))
  const scale = sampleWidth / width
  const { style: _style, ...markup } = coverMarkup(look, colors.join(' '))
  const painted = Object.fromEntries(colors.map((color, index) => [`--cover-${index + 1}`, color]))
  const margins = { '--page-top': top, '--page-right': right, '--page-bottom': bottom, '--page-left': left }
  const measures = Object.fromEntries(Object.entries(margins).map(([side, size]) => [side, `${size}px`]))
  return (
    <span
      aria-hidden
      className="relative block overflow-hidden rounded-xs bg-white ring-1 ring-foreground/15"
      style={{ width: sampleWidth, height: height * scale }}
    >
      <span
        className="document-text absolute top-0 left-0 block origin-top-left text-start"
        style={
          {
            width,
            height,
            padding: `${top}px ${right}px ${bottom}px ${left}px`,
            transform: `scale(${scale})`,
            ...measures,
            '--page-height': `${contentAreaHeight}px`,
          } as CSSProperties
        }
      >
        <span {...markup} style={painted as CSSProperties}>
          <span className="line-clamp-3 shrink-0 pb-6 text-[72px]/none font-bold">{title}</span>
        </span>
      </span>
    </span>
  )
}
