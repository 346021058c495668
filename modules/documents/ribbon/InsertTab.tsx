/*
 * Draws the ribbon groups that bring things other than plain words into the document. Clicks take
 * one of several paths: some change the document at once through the editor, others only put a
 * name into aside or making and leave the work to whatever listens there. The cross-reference
 * button sets a dialog state that lives in the editor's own storage. Cover, table size, columns,
 * link, bookmark, comment and page tools are components that bring their own behaviour, and the
 * form buttons are generated from formActions.
 */
import {
  ChartColumn,
  CornerDownRight,
  FilePlus,
  Film,
  Image,
  LetterText,
  Link2,
  PencilLine,
  SeparatorHorizontal,
  Shapes,
  Sigma,
  SquareCheck,
  Type,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertEquation } from '~/modules/documents/schema/equations/equationNode'
import { insertPageBreak } from '~/modules/documents/schema/sectionCommands'
import { insertTextBox } from '~/modules/documents/schema/textBoxes/textBoxNode'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { BookmarkButton } from './BookmarkButton'
import { ColumnsButton } from './ColumnsButton'
import { CommentTools } from './CommentTools'
import { CoverButton } from './CoverButton'
import { formActions } from './formActions'
import { LinkButton } from './LinkButton'
import { PageTools } from './PageTools'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { TableSizePicker } from './TableSizePicker'

/** What comes into the text beside its words. */
export function InsertTab() {
  const { t } = useTranslation('editor')
  // This tab writes aside and making but does not read them, so the names passed to set must match
  // what their readers expect. Blank Page and Page Break share one command and differ only in the
  // count of 2 that the first passes. The cross-reference button needs an extension that registers
  // storage under "references"; without it the click would throw. For the form buttons, type is
  // both the React key and the node name given to insertContent, so each entry of formActions
  // needs a distinct type that the schema knows.
  const { editor, aside, making } = useDocumentEditor()
  return (
    <>
      <RibbonGroup label={t('ribbon.section.pages', 'Pages')} folded={{ icon: FilePlus, below: 'medium' }}>
        <CoverButton />
        <RibbonButton
          icon={FilePlus}
          label={t('ribbon.blankPage', 'Blank Page')}
          onClick={() => insertPageBreak(editor, 2)}
        />
        <RibbonButton
          icon={SeparatorHorizontal}
          label={t('ribbon.pageBreak', 'Page Break')}
          onClick={() => insertPageBreak(editor)}
        />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.tables', 'Tables')}>
        <TableSizePicker />
        <ColumnsButton />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.illustrations', 'Illustrations')} folded={{ icon: Image, below: 'wide' }}>
        <RibbonButton icon={Image} label={t('panels.images', 'Images')} onClick={() => aside.set('images')} />
        <RibbonButton icon={Film} label={t('panels.videos', 'Videos')} onClick={() => aside.set('films')} />
        <RibbonButton icon={Shapes} label={t('ribbon.elements', 'Elements')} onClick={() => aside.set('elements')} />
        <RibbonButton icon={PencilLine} label={t('ribbon.draw', 'Draw')} onClick={() => making.set('drawing')} />
        <RibbonButton icon={ChartColumn} label={t('ribbon.chart', 'Chart')} onClick={() => making.set('chart')} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.links', 'Links')} folded={{ icon: Link2, below: 'full' }}>
        <LinkButton />
        <BookmarkButton />
        <RibbonButton
          icon={CornerDownRight}
          label={t('ribbon.crossRef', 'Cross-ref')}
          onClick={() => editor.storage.references.dialog.set({ kind: 'crossReference' })}
        />
      </RibbonGroup>
      <CommentTools />
      <RibbonGroup label={t('ribbon.section.text', 'Text')} folded={{ icon: Type, below: 'broad' }}>
        <RibbonButton icon={LetterText} label={t('ribbon.textBox', 'Text box')} onClick={() => insertTextBox(editor)} />
        <RibbonButton icon={Type} label={t('ribbon.textArt', 'Text art')} onClick={() => making.set('textArt')} />
        <RibbonButton icon={Sigma} label={t('ribbon.equation', 'Equation')} onClick={() => insertEquation(editor)} />
      </RibbonGroup>
      <PageTools />
      <RibbonGroup label={t('ribbon.section.forms', 'Forms')} folded={{ icon: SquareCheck, below: 'full' }} last>
        {formActions.map(({ type, icon, label }) => (
          <RibbonButton
            key={type}
            icon={icon}
            label={t(label.key, label.english)}
            onClick={() => editor.chain().focus().insertContent({ type }).run()}
          />
        ))}
      </RibbonGroup>
    </>
  )
}
