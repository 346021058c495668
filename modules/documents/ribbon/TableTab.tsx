import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { AlignHorizontalSpaceAround, ChevronDown, Grid2x2, PanelTop, RulerDimensionLine, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cellPlaceAt, drawBorders, placeInCells } from '~/modules/documents/schema/tables/cellLook'
import {
  chosenCells,
  distributeTableWidth,
  evenOutColumns,
  setRowHeight,
  setSelectedColumnWidth,
  tableWidthAt,
} from '~/modules/documents/schema/tables/tableSizes'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { type LengthUnit, shownUnit } from '~/shared/writing/document/pageSettings'
import { useObservable } from '~/shared/editor/observable'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { CellAlignmentIcon } from './CellAlignmentIcon'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { deletions, insertions, merging, type TableAction } from './tableActions'

/** The table with the caret. */
export function TableTab() {
  const { t } = useTranslation('editor')
  const { editor, settings } = useDocumentEditor()
  const unit = shownUnit(useObservable(settings))
  return (
    <>
      <RibbonGroup label={t('ribbon.section.tableHeader', 'Header')}>
        <HeaderToggles editor={editor} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.rowsColumns', 'Rows & Columns')}>
        <div className="grid grid-cols-2 gap-1">
          {insertions.map((action) => (
            <ActionButton key={action.label.key} editor={editor} action={action} />
          ))}
        </div>
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.cells', 'Cells')}>
        <MergeButtons editor={editor} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.cellAlignment', 'Alignment')}>
        <CellPlaces editor={editor} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.borders', 'Lines')}>
        <Borders editor={editor} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.delete', 'Delete')}>
        <DropdownMenu
          trigger={<RibbonButton icon={Trash2} label={t('ribbon.delete', 'Delete')} caret={ChevronDown} />}
          entries={deletions.map(({ icon, label, run }) => ({
            icon,
            label: t(label.key, label.english),
            onSelect: () => run(editor.chain().focus()).run(),
          }))}
        />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.cellSize', 'Size')} folded={{ icon: RulerDimensionLine, below: 'medium' }}>
        <CellSize editor={editor} unit={unit} />
      </RibbonGroup>
      <RibbonGroup
        label={t('ribbon.section.tableWidth', 'Table width')}
        folded={{ icon: AlignHorizontalSpaceAround, below: 'medium' }}
        last
      >
        <TableWidth editor={editor} unit={unit} />
      </RibbonGroup>
    </>
  )
}

function ActionButton({ editor, action, disabled }: { editor: Editor; action: TableAction; disabled?: boolean }) {
  const { t } = useTranslation('editor')
  const { icon, label, run } = action
  return (
    <IconButton
      size="sm"
      icon={icon}
      label={t(label.key, label.english)}
      disabled={disabled}
      onClick={() => run(editor.chain().focus()).run()}
      {...keepFocus}
    />
  )
}

const isHeader = (state: EditorState) => chosenCells(state)[0]?.node.type.name === 'tableHeader'

function HeaderToggles({ editor }: { editor: Editor }) {
  const { t } = useTranslation('editor')
  const isOn = useTextPart(editor, isHeader)
  return (
    <DropdownMenu
      trigger={<RibbonButton icon={PanelTop} label={t('ribbon.headerCells', 'Headers')} caret={ChevronDown} />}
      entries={[
        {
          label: t('tableToolbar.headerRow', 'First row as header'),
          onSelect: () => editor.chain().focus().toggleHeaderRow().run(),
        },
        {
          label: t('tableToolbar.headerColumn', 'First column as header'),
          onSelect: () => editor.chain().focus().toggleHeaderColumn().run(),
        },
        {
          label: t('tableToolbar.headerCell', 'This cell as header'),
          checked: isOn,
          onSelect: () => editor.chain().focus().toggleHeaderCell().run(),
        },
      ]}
    />
  )
}

function MergeButtons({ editor }: { editor: Editor }) {
  const isSeveral = useTextPart(editor, (state) => chosenCells(state).length > 1)
  const isMerged = useTextPart(editor, (state) => {
    const [cell, another] = chosenCells(state)
    return !another && Number(cell?.node.attrs.colspan) * Number(cell?.node.attrs.rowspan) > 1
  })
  return (
    <div className="grid gap-1">
      {merging.map((action, index) => (
        <ActionButton
          key={action.label.key}
          editor={editor}
          action={action}
          disabled={index === 0 ? !isSeveral : !isMerged}
        />
      ))}
    </div>
  )
}

function CellPlaces({ editor }: { editor: Editor }) {
  const { t } = useTranslation('editor')
  const present = useTextPart(editor, cellPlaceAt)
  const names = {
    top: {
      left: t('cellPlace.topLeft', 'Top left'),
      center: t('cellPlace.top', 'Top center'),
      right: t('cellPlace.topRight', 'Top right'),
    },
    middle: {
      left: t('cellPlace.left', 'Middle left'),
      center: t('cellPlace.middle', 'In the middle'),
      right: t('cellPlace.right', 'Middle right'),
    },
    bottom: {
      left: t('cellPlace.bottomLeft', 'Bottom left'),
      center: t('cellPlace.bottom', 'Bottom center'),
      right: t('cellPlace.bottomRight', 'Bottom right'),
    },
  }
  return (
    <div className="grid grid-cols-3">
      {(['top', 'middle', 'bottom'] as const).flatMap((vertical) =>
        (['left', 'center', 'right'] as const).map((horizontal) => (
          <button
            key={`${vertical} ${horizontal}`}
            type="button"
            aria-label={names[vertical][horizontal]}
            title={names[vertical][horizontal]}
            aria-pressed={present === `${vertical} ${horizontal}`}
            onClick={() => {
              placeInCells(editor, vertical, horizontal)
              editor.commands.focus()
            }}
            className="rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
            {...keepFocus}
          >
            <CellAlignmentIcon vertical={vertical} horizontal={horizontal} />
          </button>
        )),
      )}
    </div>
  )
}

function Borders({ editor }: { editor: Editor }) {
  const { t } = useTranslation('editor')
  const entry = (kind: Parameters<typeof drawBorders>[1], label: string) => ({
    label,
    onSelect: () => {
      drawBorders(editor, kind)
      editor.commands.focus()
    },
  })
  return (
    <DropdownMenu
      trigger={<RibbonButton icon={Grid2x2} label={t('ribbon.borders', 'Lines')} caret={ChevronDown} />}
      entries={[
        entry('usual', t('ribbon.bordersUsual', 'Below each row')),
        entry('all', t('ribbon.bordersAll', 'Around each cell')),
        entry('outline', t('ribbon.bordersOutline', 'Around the selection')),
        entry('none', t('ribbon.bordersNone', 'None')),
      ]}
    />
  )
}

const pixelsPerInch = 96

const columnWidthAt = (state: EditorState): number | null => {
  const cell = chosenCells(state)[0]?.node
  return cell?.attrs.colwidth?.[0] || null
}

const rowHeightAt = (state: EditorState): string | null => {
  const { $from } = state.selection
  for (let depth = $from.depth; depth > 0; depth -= 1) {
    const { type, attrs } = $from.node(depth)
    if (type.name === 'tableRow') return attrs.rowHeight
  }
  return null
}

/** In inches, whatever a length is measured in. Shares of something else have no length of their own. */
function inchesOf(length: string | null): number | null {
  const perInch: Record<string, number | undefined> = { px: pixelsPerInch, pt: 72, in: 1, cm: 2.54, mm: 25.4 }
  const [, number, unit = ''] = /^([\d.]+)(\w+)$/.exec(length ?? '') ?? []
  const share = perInch[unit.toLowerCase()]
  return number && share ? Number(number) / share : null
}

type SizeProps = { editor: Editor; unit: LengthUnit }

const shown = (inches: number | null, { length }: LengthUnit) =>
  inches === null ? null : Math.round(inches * length * 100) / 100

function CellSize({ editor, unit }: SizeProps) {
  const { t } = useTranslation('editor')
  const width = useTextPart(editor, columnWidthAt)
  const height = useTextPart(editor, rowHeightAt)
  return (
    <div className="grid w-36 gap-1">
      <NumberField
        inset
        label={t('ribbon.columnWidth', 'Column')}
        unit={` ${unit.name}`}
        placeholder={t('ribbon.auto', 'Auto')}
        min={0.1}
        step={0.1}
        value={shown(width && width / pixelsPerInch, unit)}
        onChange={(next) => next && setSelectedColumnWidth(editor, (next / unit.length) * pixelsPerInch)}
      />
      <NumberField
        inset
        label={t('ribbon.rowHeight', 'Row')}
        unit={` ${unit.name}`}
        placeholder={t('ribbon.auto', 'Auto')}
        min={0}
        step={0.1}
        value={shown(inchesOf(height), unit)}
        onChange={(next) => setRowHeight(editor, next ? `${next}${unit.name}` : null)}
      />
    </div>
  )
}

function TableWidth({ editor, unit }: SizeProps) {
  const { t } = useTranslation('editor')
  const width = useTextPart(editor, tableWidthAt)
  return (
    <div className="flex items-center gap-2">
      <div className="w-32">
        <NumberField
          inset
          label={t('ribbon.tableWidth', 'Width')}
          unit={` ${unit.name}`}
          placeholder={t('ribbon.auto', 'Auto')}
          min={0.1}
          step={0.1}
          value={shown(width && width / pixelsPerInch, unit)}
          onChange={(next) => next && distributeTableWidth(editor, (next / unit.length) * pixelsPerInch)}
        />
      </div>
      <RibbonButton
        icon={AlignHorizontalSpaceAround}
        label={t('ribbon.evenColumns', 'Even columns')}
        onClick={() => {
          evenOutColumns(editor)
          editor.commands.focus()
        }}
      />
    </div>
  )
}
