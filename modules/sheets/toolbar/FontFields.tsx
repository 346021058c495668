/*
 * Two selects for the font and size of the chosen cells, filled from the format that the parent
 * passes in. A choice goes through `style`, which restyles the text being written if there is any
 * and the chosen cells otherwise. `leadBack` follows each choice, after the style is set.
 */
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { usualFont, usualSize } from '~/modules/sheets/grid/measure'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { offeredFonts, useBrandFonts } from '~/shared/fonts/brandFonts'
import { Select } from '~/shared/ui/Select'
import { useFormatActions } from './useFormatActions'

/**
 * A size outside this list is added in its place when the cell has it: 15 appears between 14 and
 * 16, while 12 is not doubled.
 */
const sizes = [9, 10, 11, 12, 13, 14, 16, 18, 20, 24, 28, 36, 48]

/** Font and size of the chosen cells. */
export function FontFields({ format, leadBack }: { format: CellFormat; leadBack: () => void }) {
  const { t } = useTranslation('editor')
  const { project } = useSheetEditor()
  const { style } = useFormatActions()
  const { data: brand } = useBrandFonts(project.workspace_id)
  const family = format.fontFamily ?? usualFont
  const size = format.fontSize ?? usualSize
  const groups = {
    brand: t('fonts.brand', 'Brand'),
    used: t('sheets:fontsUsed', 'In this sheet'),
    all: t('fonts.all', 'All fonts'),
  }
  return (
    <div className="flex gap-1.5">
      <div className="w-31">
        <Select
          label={t('text.font', 'Font')}
          hideLabel
          size="sm"
          options={offeredFonts(brand?.families ?? [], [family]).map(({ family: name, group }) => ({
            value: name,
            label: name,
            group: groups[group],
          }))}
          value={family}
          onChange={(chosen) => {
            // The usual font is set as undefined, so the cells carry no font of their own and
            // follow the default. The size below does the same.
            style({ fontFamily: chosen === usualFont ? undefined : chosen })
            leadBack()
          }}
        />
      </div>
      <div className="w-15">
        <Select
          label={t('ribbon.fontSize', 'Font size')}
          hideLabel
          size="sm"
          options={[...new Set([...sizes, size])]
            .toSorted((one, other) => one - other)
            .map((value) => ({ value: String(value), label: String(value) }))}
          value={String(size)}
          onChange={(chosen) => {
            style({ fontSize: Number(chosen) === usualSize ? undefined : Number(chosen) })
            leadBack()
          }}
        />
      </div>
    </div>
  )
}
