import { BookMarked, BookOpenText, ChevronDown, Library, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCitationState } from '~/modules/documents/references/useCitationState'
import { citationStyles, isCitationStyle } from '~/modules/documents/schema/citations/sources'
import { insertCitation, insertListing } from '~/modules/documents/schema/references/insertReferences'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Button } from '~/shared/ui/Button'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { RibbonPopover } from './RibbonPopover'

/** What the text cites, and how. */
export function CitationTools() {
  const { t } = useTranslation('editor')
  const { editor, setReferences } = useDocumentEditor()
  const { style } = useCitationState()
  return (
    <>
      <RibbonGroup label={t('ribbon.section.citations', 'Citations')}>
        <RibbonPopover icon={BookOpenText} label={t('ribbon.insertCitation', 'Cite')} caret={ChevronDown}>
          {(close) => <SourceChoice onDone={close} />}
        </RibbonPopover>
        <div className="w-36">
          <Select
            hideLabel
            label={t('citations.style', 'Style')}
            size="sm"
            value={style}
            onChange={(citationStyle) => isCitationStyle(citationStyle) && setReferences({ citationStyle })}
            options={Object.entries(citationStyles).map(([value, label]) => ({ value, label }))}
          />
        </div>
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.bibliography', 'Bibliography')} last>
        <RibbonButton
          icon={Library}
          label={t('sources.manage', 'Sources')}
          onClick={() => editor.storage.references.dialog.set({ kind: 'manage' })}
        />
        <RibbonButton
          icon={BookMarked}
          label={t('ribbon.bibliography', 'Bibliography')}
          onClick={() =>
            insertListing(editor, 'bibliography', {
              title: t('citations.bibliographyTitle', 'Sources'),
              styleId: style,
            })
          }
        />
      </RibbonGroup>
    </>
  )
}

/** The sources that can be cited: those of the document first. One of the shared list comes into the document with it. */
function SourceChoice({ onDone }: { onDone: () => void }) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const { sources, masterSources, copySource } = useCitationState()
  const [search, setSearch] = useState('')
  const own = new Set(sources.map(({ tag }) => tag))
  const words = search.trim().toLocaleLowerCase()
  const found = [...sources, ...masterSources.filter(({ tag }) => !own.has(tag))].filter((source) =>
    Object.values(source).join(' ').toLocaleLowerCase().includes(words),
  )
  return (
    <div className="grid w-72 gap-2">
      {sources.length + masterSources.length > 6 && (
        <SearchField label={t('sources.search', 'Search sources')} value={search} onChange={setSearch} />
      )}
      {found.length > 0 && (
        <ul className="max-h-64 overflow-y-auto">
          {found.map((source) => (
            <li key={source.tag}>
              <button
                type="button"
                className="ring-inset-focus block w-full rounded-md px-2 py-1.5 text-start hover:bg-hover"
                onClick={() => {
                  onDone()
                  if (!own.has(source.tag)) copySource(source, 'current')
                  insertCitation(editor, source.tag)
                }}
              >
                <span className="block truncate text-sm font-medium">{source.title || source.tag}</span>
                <span className="block truncate text-xs text-muted-foreground">
                  {[source.corporateAuthor || source.author, source.year].filter(Boolean).join(' · ') || source.tag}
                </span>
              </button>
            </li>
          ))}
        </ul>
      )}
      <Button
        size="sm"
        icon={Plus}
        onClick={() => {
          onDone()
          editor.storage.references.dialog.set({ kind: 'source', thenCite: true })
        }}
      >
        {t('sources.newTitle', 'New source')}
      </Button>
    </div>
  )
}
