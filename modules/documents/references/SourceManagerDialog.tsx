import { ArrowLeft, ArrowRight, BookOpen, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatCitationLabel } from '~/modules/documents/schema/citations/citationLabel'
import type { CitationSource } from '~/modules/documents/schema/citations/sources'
import type { SourceList } from '~/modules/documents/schema/references/keepCurrent'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Tag } from '~/shared/ui/Tag'
import type { CitationState } from './useCitationState'

type Props = { state: CitationState; canShare: boolean }

/** The sources of this document, beside those that all documents of the workspace share. */
export function SourceManagerDialog({ state, canShare }: Props) {
  const { t } = useTranslation('editor')
  const [search, setSearch] = useState('')
  const { sources, masterSources, master, closeDialog, newSource } = state
  const list = (target: SourceList, all: CitationSource[]) => <Sources {...{ state, target, all, search, canShare }} />
  return (
    <Dialog
      title={t('sources.manage', 'Sources')}
      size="lg"
      onClose={closeDialog}
      footer={
        <Button icon={Plus} onClick={() => newSource()}>
          {t('sources.newTitle', 'New source')}
        </Button>
      }
    >
      {sources.length + masterSources.length > 5 && (
        <div className="mb-4">
          <SearchField label={t('sources.search', 'Search sources')} value={search} onChange={setSearch} />
        </div>
      )}
      <div className={canShare ? 'grid gap-6 md:grid-cols-2' : undefined}>
        <section aria-labelledby="sources-of-document" className="min-w-0">
          <h3 id="sources-of-document" className="mb-2 text-sm font-semibold">
            {t('sources.ofDocument', 'In this document')}
          </h3>
          {list('current', sources)}
        </section>
        {canShare && (
          <section aria-labelledby="sources-of-workspace" className="min-w-0">
            <h3 id="sources-of-workspace" className="mb-2 text-sm font-semibold">
              {t('sources.ofWorkspace', 'Shared by all documents')}
            </h3>
            <QueryView query={master} size="panel">
              {(all) => list('master', all)}
            </QueryView>
          </section>
        )}
      </div>
    </Dialog>
  )
}

type ListProps = { state: CitationState; target: SourceList; all: CitationSource[]; search: string; canShare: boolean }

function Sources({ state, target, all, search, canShare }: ListProps) {
  const { t } = useTranslation('editor')
  const words = search.trim().toLocaleLowerCase()
  const found = all.filter((source) => Object.values(source).join(' ').toLocaleLowerCase().includes(words))
  const cited = state.citedTags()
  const [other, others]: [SourceList, CitationSource[]] =
    target === 'current' ? ['master', state.masterSources] : ['current', state.sources]
  const there = new Set(others.map(({ tag }) => tag))
  if (found.length === 0)
    return (
      <EmptyState
        size="panel"
        icon={BookOpen}
        title={words ? t('sources.noneFound', 'No source matches') : t('sources.none', 'No sources yet')}
      />
    )
  return (
    <ul className="grid max-h-96 gap-0.5 overflow-y-auto">
      {found.map((source) => (
        <li key={source.tag} className="flex min-h-13 items-center gap-1 rounded-md ps-2 hover:bg-hover">
          <span className="min-w-0 flex-1 py-1.5">
            <span className="block truncate text-sm font-medium">{source.title || source.tag}</span>
            <span className="flex items-center gap-2 text-xs text-muted-foreground">
              <span className="truncate">
                {formatCitationLabel(source, 'chicago').slice(1, -1)} · {source.tag}
              </span>
              {target === 'current' && cited.has(source.tag) && <Tag>{t('sources.cited', 'Cited')}</Tag>}
            </span>
          </span>
          {canShare && !there.has(source.tag) && (
            <IconButton
              size="sm"
              icon={target === 'current' ? ArrowRight : ArrowLeft}
              label={
                target === 'current'
                  ? t('sources.share', 'Copy to the shared list')
                  : t('sources.take', 'Copy into this document')
              }
              onClick={() => state.copySource(source, other)}
            />
          )}
          <MoreMenu
            label={t('sources.more', 'More about {{name}}', { name: source.title || source.tag })}
            size="sm"
            entries={[
              { label: t('sources.edit', 'Edit'), icon: Pencil, onSelect: () => state.editSource(source, target) },
              {
                label: t('sources.delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => state.deleteSource(source, target),
              },
            ]}
          />
        </li>
      ))}
    </ul>
  )
}
