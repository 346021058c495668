import { useDeferredValue, useEffect, useMemo, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { PagePicture } from '~/modules/canvas/editor/pages/PagePicture'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { redesign } from '~/modules/canvas/commands/redesign'
import { pagesReducer } from '~/modules/canvas/document/pagesReducer'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { applyBrandKitToPages, type WornBrand } from './applyBrandKit'
import { BrandChoice } from './BrandChoice'
import { useBrandToWear } from './useBrandToWear'

const label = text('editor:history.applyBrand', 'Apply brand')

/** Where all pages have the same ground, all get the one of the brand. */
const groundOptions = (pages: DesignPage[]) => {
  const [first, ...others] = pages.map(({ background }) => background?.color)
  return { applyPageBackground: others.every((color) => color === first) || undefined }
}

/** Texts in another typeface are as high as their lines are now. */
const withHeights = (page: DesignPage, before?: DesignPage): DesignPage => ({
  ...page,
  elements: page.elements.map((element, at) => {
    const old = before?.elements[at]
    const fields = ['fontFamily', 'fontWeight', 'lineHeight', 'letterSpacing', 'textTransform'] as const
    const isSame = element.type !== 'text' || fields.every((field) => element[field] === old?.[field])
    const height = isSame ? undefined : fittedHeight(element, undefined)
    return height === undefined ? element : { ...element, height }
  }),
})

type PictureProps = { page: DesignPage; count: number; title: string }

const Picture = ({ page, count, title }: PictureProps) => (
  <figure className="min-w-0">
    <div
      className="mx-auto overflow-hidden rounded-sm ring-1 ring-foreground/10"
      style={{ width: `min(100%, calc(19rem * ${page.width / page.height}))` }}
    >
      <PagePicture page={page} slideIndex={0} slideCount={count} />
    </div>
    <figcaption className="pt-2 text-center text-xs text-muted-foreground">{title}</figcaption>
  </figure>
)

/** Loads the typefaces of the brand, without which no text can be measured. */
function useFontsOf({ fonts, textStyles }: WornBrand): boolean {
  const { data: brand } = useBrandFonts(useCanvasEditor().effectiveWorkspaceId)
  const [loaded, setLoaded] = useState('')
  const families = [...new Set([...fonts.map(({ family }) => family), ...textStyles.map((one) => one.fontFamily)])]
  const wanted = families.filter(Boolean).join('\n')
  useEffect(() => {
    let isOver = false
    const loading = wanted.split('\n').map((family) => ensureFontLoaded(family, brand?.files, [400, 700]))
    void Promise.all(loading).then(() => isOver || setLoaded(wanted))
    return () => {
      isOver = true
    }
  }, [wanted, brand])
  return loaded === wanted
}

/** Gives the whole design the look of the brand, after the person has seen what that does to the first page. */
export function ApplyBrandDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const choice = useBrandToWear()
  const { brand, worn } = choice
  const [pages] = useState(() => design.store.pages.get())
  const areFontsLoaded = useFontsOf(worn)
  const wanted = JSON.stringify(worn)
  const shown = useDeferredValue(wanted)
  const [first] = pages
  const after = useMemo(() => {
    if (!first) return undefined
    const [next = first] = applyBrandKitToPages(pages, JSON.parse(shown), groundOptions(pages), [first])
    return openChange(design, redesign(label, [first], [next])).change.actions.reduce(pagesReducer, [first])[0]
  }, [design, pages, first, shown])

  function apply(): void {
    const now = design.store.pages.get()
    const next = applyBrandKitToPages(now, worn, groundOptions(now)).map((page, at) => withHeights(page, now[at]))
    const { change, locked } = openChange(design, redesign(label, now, next))
    if (change.actions.length > 0) design.run(change)
    onClose()
    const left = t('colors.locked', {
      defaultValue_one: '{{count}} element was left alone because it is locked',
      defaultValue_other: '{{count}} elements were left alone because they are locked',
      count: locked,
    })
    if (locked > 0) showToast({ kind: 'info', title: left })
    else if (change.actions.length === 0) {
      showToast({ kind: 'info', title: t('brand.wornAlready', 'The design has this look already') })
    }
  }
  return (
    <Dialog
      size="lg"
      title={t('brand.apply', 'Apply brand')}
      onClose={onClose}
      action={{ label: t('brand.apply', 'Apply brand'), onClick: apply, disabled: !brand || !areFontsLoaded }}
    >
      <div className="grid gap-5">
        {first && after && (
          <div className="grid grid-cols-2 gap-4 rounded-lg bg-muted p-4">
            <Picture page={first} count={pages.length} title={t('brand.before', 'Before')} />
            <Picture page={after} count={pages.length} title={t('brand.after', 'After')} />
          </div>
        )}
        <BrandChoice {...choice} />
      </div>
    </Dialog>
  )
}
