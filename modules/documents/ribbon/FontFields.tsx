import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLook, useClosedLooks } from '~/modules/documents/look/ClosedLook'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { fontFamiliesOf, fontStack } from '~/packages/core/documents/webFonts'
import { offeredFonts, useBrandFonts } from '~/shared/fonts/brandFonts'
import { Select } from '~/shared/ui/Select'
import { useTextPart } from '~/shared/writing/editor/textState'
import { currentFontSize, fontAt } from './textLook'

const sizes = ['8', '9', '10', '11', '12', '14', '16', '18', '20', '24', '28', '36', '48', '60', '72']

const firstFamily = (family: string) => fontFamiliesOf(family)?.[0] ?? family

/** Font and size of the chosen text. */
export function FontFields() {
  const { t } = useTranslation('editor')
  const { editor, project } = useDocumentEditor()
  const family = useTextPart(
    editor,
    (state) =>
      fontAt(state) ?? (state.selection.$from.parent.type.name === 'heading' ? 'Funnel Display' : 'Golos Text'),
  )
  const size = useTextPart(editor, currentFontSize)
  const { data: brand } = useBrandFonts(project.workspace_id)
  const own = firstFamily(family)
  const closed = useClosedLooks()
  const groups = {
    brand: t('fonts.brand', 'Brand'),
    used: t('fonts.document', 'In this document'),
    all: t('fonts.all', 'All fonts'),
  }
  // A text may bring a font and a size that are not on offer.
  const offered = offeredFonts(brand?.families ?? [], [own])
  return (
    <div className="flex gap-1">
      <ClosedLook why={closed.font}>
        <div className="w-33">
          <Select
            disabled={!!closed.font}
            label={t('text.font', 'Font')}
            hideLabel
            size="sm"
            options={offered.map(({ family: name, group }) => ({ value: name, label: name, group: groups[group] }))}
            value={offered.find(({ family: name }) => name.toLowerCase() === own.toLowerCase())?.family ?? own}
            onChange={(chosen) =>
              editor
                .chain()
                .focus()
                .setFontFamily(fontStack([chosen]))
                .run()
            }
          />
        </div>
      </ClosedLook>
      <ClosedLook why={closed.size}>
        <div className="w-15">
          <Select
            disabled={!!closed.size}
            label={t('ribbon.fontSize', 'Font size')}
            hideLabel
            size="sm"
            options={[...new Set([...sizes, size])]
              .toSorted((one, other) => Number(one) - Number(other))
              .map((value) => ({ value, label: value }))}
            value={size}
            onChange={(chosen) => editor.chain().focus().setFontSize(`${chosen}pt`).run()}
          />
        </div>
      </ClosedLook>
    </div>
  )
}
