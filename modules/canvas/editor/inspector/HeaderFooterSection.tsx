import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updatePage } from '~/modules/canvas/commands/pages'
import type { PagePatch } from '~/modules/canvas/document/canvasAction'
import { LockedByRules } from '~/modules/canvas/editor/LockedByRules'
import { useCanvasEditor, useCurrentPage } from '~/modules/canvas/editor/CanvasEditorContext'
import { FontMenu } from '~/modules/canvas/text/FontMenu'
import { readColor } from '~/packages/core/brand/readColor'
import { unnamedOnPage } from '~/packages/core/templates/rules/designParts'
import { text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { InspectorSection } from './InspectorSection'

/** What stands at the edges of a page, for this one or for all. */
export function HeaderFooterSection() {
  const { t } = useTranslation('editor')
  const { design, designPermissions, productMode } = useCanvasEditor()
  const page = useCurrentPage()
  if (!page) return null
  const { id, headerText, headerColor, headerFontFamily, headerFontWeight, headerFontSize } = page
  const { footerText, showDate, showSlideNumber } = page
  const strips = { headerText, headerColor, headerFontFamily, headerFontWeight, headerFontSize }
  const all = { ...strips, footerText, showDate, showSlideNumber }
  const pages = design.store.pages.get()
  const isSame = pages.every((each) =>
    (Object.keys(all) as (keyof typeof all)[]).every((field) => each[field] === all[field]),
  )
  const set = (next: PagePatch) => design.run(updatePage(id, next))
  const write = (next: PagePatch) => design.runLive(updatePage(id, next))
  const applyToAll = () =>
    design.run({
      label: text('editor:history.headerFooter', 'Header and footer'),
      actions: pages.map((each) => ({ type: 'UPDATE_PAGE', pageId: each.id, next: all })),
    })
  return (
    <InspectorSection title={t('strips.title', 'Header and footer')}>
      <LockedByRules isLocked={!designPermissions.canOnPage(unnamedOnPage, page)}>
        <TextField
          size="sm"
          label={t('strips.header', 'Header')}
          value={headerText ?? ''}
          onChange={(value) => write({ headerText: value || undefined })}
          onBlur={design.settle}
        />
        {headerText && (
          <>
            <FontMenu
              value={headerFontFamily ?? 'Golos Text'}
              isMixed={false}
              className="flex h-7 w-full items-center gap-1 rounded-md bg-muted px-2 text-sm hover:bg-hover disabled:opacity-50 pointer-coarse:h-11"
              onChange={(family) => set({ headerFontFamily: family })}
            />
            <div className="grid grid-cols-2 gap-2">
              <NumberField
                inset
                label={t('text.size', 'Size')}
                min={6}
                max={200}
                value={headerFontSize ?? 14}
                onChange={(size) => size && write({ headerFontSize: size })}
                onCommit={design.settle}
              />
              <Switch
                label={t('strips.bold', 'Bold')}
                value={Number(headerFontWeight ?? 400) >= 600}
                onChange={(isBold) => set({ headerFontWeight: isBold ? 700 : undefined })}
              />
            </div>
            <ColorPicker
              hideLabel
              size="sm"
              label={t('strips.color', 'Color of the header')}
              value={readColor(headerColor ?? '') ?? '#8c8c8c'}
              onChange={(color) => write({ headerColor: color })}
              onCommit={design.settle}
            />
          </>
        )}
        <TextField
          size="sm"
          label={t('strips.footer', 'Footer')}
          value={footerText ?? ''}
          onChange={(value) => write({ footerText: value || undefined })}
          onBlur={design.settle}
        />
        <Switch
          label={t('strips.date', 'Date')}
          value={!!showDate}
          onChange={(isOn) => set({ showDate: isOn || undefined })}
        />
        <Switch
          label={
            productMode === 'presentation' ? t('strips.number', 'Slide number') : t('strips.pageNumber', 'Page number')
          }
          value={!!showSlideNumber}
          onChange={(isOn) => set({ showSlideNumber: isOn || undefined })}
        />
        {pages.length > 1 && (
          <Button size="sm" variant="soft" disabled={isSame} onClick={applyToAll}>
            {t('strips.applyToAll', 'Apply to all pages')}
          </Button>
        )}
      </LockedByRules>
    </InspectorSection>
  )
}
