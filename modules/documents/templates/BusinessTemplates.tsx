/*
 * Lists the workspace's templates in a dialog and narrows them by a search on their names. The
 * query's result passes through QueryView, which is handed the texts for a failed and an empty
 * load, while the rows are filtered here on each render. Choosing a row navigates to the document
 * editor with the template's id in the `business` parameter.
 */
import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { FileText, LayoutTemplate, SearchX } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { templatesQuery } from '~/shared/documents/templatesData'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Tag } from '~/shared/ui/Tag'

/** The templates of papers for customers, to be written here. */
export function BusinessTemplates({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  // The query options are built from the workspace id, so the list belongs to the workspace that
  // is open.
  const templates = useQuery(templatesQuery(useWorkspaceId()))
  const [search, setSearch] = useState('')
  // Derived on each render instead of being stored, so it can't fall behind the field: " Invoice "
  // is looked for as "invoice", while the field keeps what was typed.
  const wanted = search.trim().toLowerCase()
  return (
    <Dialog
      title={t('textTemplates.business', 'Business documents')}
      text={t(
        'textTemplates.businessText',
        'Templates for quotes, invoices and agreements. What you change here changes for everybody.',
      )}
      onClose={onClose}
    >
      <div className="grid min-h-80 content-start gap-3">
        <SearchField label={t('templates:search', 'Search templates')} value={search} onChange={setSearch} />
        <QueryView
          query={templates}
          size="panel"
          errorTitle={t('templates:failed', 'Templates could not be loaded')}
          empty={
            <EmptyState
              size="panel"
              icon={LayoutTemplate}
              title={t('templates:none', 'No templates yet')}
              text={t('textTemplates.noBusiness', 'Create them under Customers, on the Templates page.')}
            />
          }
        >
          {(rows) => {
            // Only the name is searched; a word that stands in the description alone finds
            // nothing, although the description is shown in the row.
            const found = rows.filter(({ name }) => holdsWords(name, wanted))
            // Here there are templates but none fits the search, which is why this text differs
            // from the one given to QueryView.
            if (found.length === 0)
              return <EmptyState size="panel" icon={SearchX} title={t('templates:noMatch', 'No templates match')} />
            // Drafts are listed among the others and differ only by their tag. A click navigates
            // without calling onClose.
            return (
              <ul className="-mx-2 max-h-96 overflow-y-auto">
                {found.map(({ id, name, description, status }) => (
                  <li key={id}>
                    <button
                      type="button"
                      onClick={() => void navigate(`/create/document-editor?business=${id}`)}
                      className="ring-inset-focus flex w-full items-center gap-3 rounded-md px-2 py-2 text-start hover:bg-hover"
                    >
                      <FileText size={16} className="shrink-0 text-muted-foreground" aria-hidden />
                      <span className="min-w-0 flex-1">
                        <span className="block truncate text-sm font-medium">{name}</span>
                        {description && (
                          <span className="block truncate text-xs text-muted-foreground">{description}</span>
                        )}
                      </span>
                      {status === 'draft' && <Tag>{t('templates:draft', 'Draft')}</Tag>}
                    </button>
                  </li>
                ))}
              </ul>
            )
          }}
        </QueryView>
      </div>
    </Dialog>
  )
}
