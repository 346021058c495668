/*
 * Draws the ribbon groups that change how text looks, along with buttons that open the find and
 * assist panels. FontGroup and ParagraphGroup read the look at the selection through useTextPart
 * and write it back as editor commands, so neither keeps a copy of the formatting in state of its
 * own: a click changes the document, and the pressed state follows from that. The buttons built by
 * the local helpers spread keepFocus and the toggles chain focus() before the change, because a
 * command acts on the editor's selection.
 */
import {
  AlignCenter,
  AlignJustify,
  AlignLeft,
  AlignRight,
  Baseline,
  Bold,
  Highlighter,
  IndentDecrease,
  IndentIncrease,
  Italic,
  List,
  ListOrdered,
  type LucideIcon,
  Pilcrow,
  RemoveFormatting,
  Sparkles,
  Strikethrough,
  TextSearch,
  Type,
  Underline,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLook, useClosedLooks } from '~/modules/documents/look/ClosedLook'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { IconButton } from '~/shared/ui/IconButton'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { ColorButton } from '~/shared/writing/ColorButton'
import { FontFields } from './FontFields'
import { ListButton } from './ListButton'
import { changeIndent } from './listLooks'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { StyleGallery } from './StyleGallery'
import { colorAt, highlightAt, marksOf } from './textLook'
import { useColorSwatches } from './useColorSwatches'

/**
 * Both two-line groups share these class strings, so that the font and paragraph controls keep the
 * same spacing side by side.
 */
const rows = 'grid gap-1'
const row = 'flex items-center gap-0.5'

/** How the text looks. */
export function HomeTab() {
  const { t } = useTranslation('editor')
  const { showPanel } = useDocumentEditor()
  return (
    <>
      <RibbonGroup label={t('ribbon.section.styles', 'Styles')}>
        <StyleGallery />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.font', 'Font')} folded={{ icon: Type, below: 'medium' }}>
        <FontGroup />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.paragraph', 'Paragraph')} folded={{ icon: Pilcrow, below: 'wide' }}>
        <ParagraphGroup />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.editing', 'Editing')} last>
        <RibbonButton
          icon={TextSearch}
          label={t('ribbon.findReplace', 'Find & Replace')}
          title={t('ribbon.findReplaceTitle', 'Find & Replace')}
          onClick={() => showPanel('find')}
        />
        <RibbonButton icon={Sparkles} label={t('header.aiAssist', 'AI Assist')} onClick={() => showPanel('assist')} />
      </RibbonGroup>
    </>
  )
}

/**
 * The highlight button offers the four preset colours first and then the used ones that are not
 * among them: if used holds #fef08a and #ff0000, the list has five entries, not six. The
 * comparison is on the exact string, so the same colour in other letter case would count as
 * another.
 */
function FontGroup() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const color = useTextPart(editor, colorAt)
  const highlight = useTextPart(editor, highlightAt)
  // The mark names travel as one string because strings compare by content, whereas an array built
  // here would be a new object on each reading. Bold and italic together give "bold italic", split
  // again into two names; without marks the split yields one empty name, which matches no button.
  const marks = useTextPart(editor, (state) =>
    marksOf(state)
      .map(({ type }) => type.name)
      .join(' '),
  ).split(' ')
  const { swatches, used } = useColorSwatches()
  // A reason here closes text colour and highlight together: both buttons are disabled and
  // ClosedLook receives the reason. The other marks stay usable.
  const { color: fixedColor } = useClosedLooks()
  const leadBack = () => void editor.commands.focus()
  // The name must be the mark's name in the editor schema, since it serves both for finding the
  // pressed state and for toggleMark. Nothing in the chain takes effect until run().
  const mark = (name: string, icon: LucideIcon, label: string, shortcut?: string) => (
    <IconButton
      size="sm"
      icon={icon}
      label={label}
      shortcut={shortcut}
      aria-pressed={marks.includes(name)}
      onClick={() => editor.chain().focus().toggleMark(name).run()}
      {...keepFocus}
    />
  )
  return (
    <div className={rows}>
      <FontFields />
      <div className={row}>
        {mark('bold', Bold, t('writing:bold', 'Bold'), '⌘B')}
        {mark('italic', Italic, t('writing:italic', 'Italic'), '⌘I')}
        {mark('underline', Underline, t('writing:underline', 'Underline'), '⌘U')}
        {mark('strike', Strikethrough, t('writing:strike', 'Strikethrough'))}
        <ClosedLook why={fixedColor}>
          <ColorButton
            disabled={!!fixedColor}
            icon={Baseline}
            label={t('ribbon.textColor', 'Text color')}
            color={color}
            usual="#121a2b"
            swatches={swatches}
            used={used}
            leadBack={leadBack}
            onChange={(next) => (next ? editor.commands.setColor(next) : editor.commands.unsetColor())}
          />
        </ClosedLook>
        <ClosedLook why={fixedColor}>
          <ColorButton
            disabled={!!fixedColor}
            icon={Highlighter}
            label={t('ribbon.highlight', 'Highlight')}
            color={highlight}
            usual="#ffffff"
            swatches={swatches}
            used={[...highlights, ...used.filter((one) => !highlights.some(({ value }) => value === one.value))]}
            leadBack={leadBack}
            onChange={(next) =>
              next ? editor.commands.setHighlight({ color: next }) : editor.commands.unsetHighlight()
            }
          />
        </ClosedLook>
      </div>
    </div>
  )
}

/** Through which black text stays easy to read. */
const highlights = ['#fef08a', '#bbf7d0', '#bfdbfe', '#fbcfe8'].map((value) => ({ value, label: value.toUpperCase() }))

/**
 * The keys are the values that setTextAlign receives, and they also index the labels in
 * ParagraphGroup. A new alignment needs an entry in both objects and in the list of sides that is
 * drawn.
 */
const alignments = { left: AlignLeft, center: AlignCenter, right: AlignRight, justify: AlignJustify }

function ParagraphGroup() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  // Only the block in which the selection starts is asked. With a selection from a centred
  // paragraph into a justified one, Center shows as pressed. A block whose textAlign is null or
  // absent counts as left.
  const alignment = useTextPart(editor, ({ selection }) => String(selection.$from.parent.attrs.textAlign ?? 'left'))
  const names = {
    left: t('ribbon.alignStart', 'Align to the start'),
    center: t('ribbon.alignCenter', 'Center'),
    right: t('ribbon.alignEnd', 'Align to the end'),
    justify: t('ribbon.justify', 'Justify'),
  }
  // The label doubles as the React key because the alignment buttons come from an array, so labels
  // there must differ. Without isOn the aria-pressed attribute is left out, which keeps the indent
  // and clearing buttons plain buttons and not toggles.
  const tool = (icon: LucideIcon, label: string, onClick: () => void, isOn?: boolean) => (
    <IconButton key={label} size="sm" icon={icon} label={label} aria-pressed={isOn} onClick={onClick} {...keepFocus} />
  )
  return (
    <div className={rows}>
      <div className={row}>
        <ListButton
          name="bulletList"
          icon={List}
          label={t('writing:bulletList', 'Bulleted list')}
          looksLabel={t('ribbon.bullets', 'Kinds of bullets')}
        />
        <ListButton
          name="orderedList"
          icon={ListOrdered}
          label={t('writing:numberedList', 'Numbered list')}
          looksLabel={t('ribbon.numberings', 'Kinds of numbering')}
        />
        {tool(IndentDecrease, t('ribbon.decreaseIndent', 'Decrease indent'), () => changeIndent(editor, -1))}
        {tool(IndentIncrease, t('ribbon.increaseIndent', 'Increase indent'), () => changeIndent(editor, 1))}
      </div>
      <div className={row}>
        {(['left', 'center', 'right', 'justify'] as const).map((side) =>
          tool(
            alignments[side],
            names[side],
            () => editor.chain().focus().setTextAlign(side).run(),
            alignment === side,
          ),
        )}
        {tool(RemoveFormatting, t('ribbon.clearFormatting', 'Clear formatting'), () =>
          editor.chain().focus().unsetAllMarks().unsetTextAlign().run(),
        )}
      </div>
    </div>
  )
}
