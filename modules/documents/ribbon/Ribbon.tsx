import type { EditorState } from '@tiptap/pm/state'
import { isInTable } from '@tiptap/pm/tables'
import { ChevronDown, ChevronUp } from 'lucide-react'
import { type ComponentType, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { textBoxAt } from '~/modules/documents/schema/textBoxes/textBoxNode'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { IconButton } from '~/shared/ui/IconButton'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { FileTab } from './FileTab'
import { HomeTab } from './HomeTab'
import { InsertTab } from './InsertTab'
import { MergeTab } from './MergeTab'
import { pictureAt } from './pictureActions'
import { PictureTab } from './PictureTab'
import { ReferencesTab } from './ReferencesTab'
import { ReviewTab } from './ReviewTab'
import { TableTab } from './TableTab'
import { TextBoxTab } from './TextBoxTab'
import { ViewTab } from './ViewTab'

type RibbonTab = {
  id: string
  label: Text
  Content: ComponentType
  /** There only while the selection lies in something of its kind. */
  isFor?: (state: EditorState) => boolean
}

const tabs: RibbonTab[] = [
  { id: 'file', label: text('editor:ribbon.tab.file', 'File'), Content: FileTab },
  { id: 'home', label: text('editor:ribbon.tab.home', 'Home'), Content: HomeTab },
  { id: 'insert', label: text('editor:ribbon.tab.insert', 'Insert'), Content: InsertTab },
  { id: 'references', label: text('editor:ribbon.tab.references', 'References'), Content: ReferencesTab },
  { id: 'merge', label: text('editor:ribbon.tab.merge', 'Merge'), Content: MergeTab },
  { id: 'review', label: text('editor:ribbon.tab.review', 'Review'), Content: ReviewTab },
  { id: 'view', label: text('editor:ribbon.tab.view', 'View'), Content: ViewTab },
  { id: 'table', label: text('editor:ribbon.tab.table', 'Table'), Content: TableTab, isFor: isInTable },
  {
    id: 'textBox',
    label: text('editor:ribbon.textBox', 'Text box'),
    Content: TextBoxTab,
    isFor: (state) => textBoxAt(state) !== undefined,
  },
  {
    id: 'picture',
    label: text('editor:ribbon.tab.picture', 'Image'),
    Content: PictureTab,
    isFor: (state) => pictureAt(state) !== undefined,
  },
]

const offeredAt = (state: EditorState) =>
  tabs
    .filter(({ isFor }) => !isFor || isFor(state))
    .map(({ id }) => id)
    .join(' ')

/** The tools for writing, below the top bar. A double click on a tab leaves only the tabs. */
export function Ribbon() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const offered = useTextPart(editor, offeredAt).split(' ')
  const [chosen, setCurrent] = useState('home')
  const current = offered.includes(chosen) ? chosen : 'home'
  const [isFolded, setFolded] = useState(false)
  const Content = tabs.find(({ id }) => id === current)?.Content
  return (
    <div className="@container shrink-0 border-b bg-background">
      <div className="flex h-8 items-center gap-1 ps-3 pe-2" {...keepFocus}>
        <div role="tablist" aria-label={t('ribbon.label', 'Tools')} className="flex h-full flex-1">
          {tabs
            .filter(({ id }) => offered.includes(id))
            .map(({ id, label }) => (
              <button
                key={id}
                type="button"
                role="tab"
                aria-selected={id === current}
                onClick={() => {
                  if (id !== current) setFolded(false)
                  setCurrent(id)
                }}
                onDoubleClick={() => setFolded(!isFolded)}
                className="ring-inset-focus border-b-2 border-transparent px-2.5 text-sm font-medium text-muted-foreground hover:text-foreground aria-selected:border-primary aria-selected:text-foreground"
              >
                {t(label.key, label.english)}
              </button>
            ))}
        </div>
        <IconButton
          size="xs"
          icon={isFolded ? ChevronDown : ChevronUp}
          label={isFolded ? t('ribbon.unfold', 'Show the tools') : t('ribbon.fold', 'Hide the tools')}
          onClick={() => setFolded(!isFolded)}
        />
      </div>
      {!isFolded && Content && (
        <div role="tabpanel" className="flex h-21 overflow-hidden border-t px-3">
          <Content />
        </div>
      )}
    </div>
  )
}
