import { LayoutTemplate, Pencil, SearchX, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { galleryGrid } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplateCard, TemplateCardSkeleton } from '~/shared/drawing/templates/gallery/TemplateCard'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { EditTemplate } from './EditTemplate'
import type { SheetTemplate } from './sheetTemplates'
import { useSheetTemplates } from './useSheetTemplates'

/** The size of the pictures that workbooks have. */
const picture = { width: 480, height: 360, unit: 'px' }

const matches = ({ name, description, category, tags }: SheetTemplate, wanted: string) =>
  [name, description, category, ...tags].join(' ').toLowerCase().includes(wanted.trim().toLowerCase())

/** Templates for workbooks. Choosing one begins a workbook of one's own. */
export function TemplateGallery({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('sheets')
  const navigate = useNavigate()
  const { dialog, book } = useSheetEditor()
  const { query, userId, open, remove } = useSheetTemplates()
  const [search, setSearch] = useState('')
  const [edited, setEdited] = useState<SheetTemplate>()
  // A second click begins the same workbook.
  const [newId] = useState(() => crypto.randomUUID())
  const begin = (template: SheetTemplate) => {
    if (open.isPending) return
    open.mutate(
      { id: newId, template },
      {
        onSuccess: (id) => {
          if (!id) return
          onClose()
          void navigate(`/create/sheet?id=${id}`)
        },
      },
    )
  }
  const askToRemove = async (template: SheetTemplate) => {
    const question = {
      title: t('sheetTemplates.removeTitle', 'Delete "{{name}}"?', { name: template.name }),
      text: t('sheetTemplates.removeText', 'Workbooks that were made from it stay. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (await askToConfirm(question)) remove.mutate(template)
  }
  if (edited) return <EditTemplate template={edited} onClose={() => setEdited(undefined)} />
  return (
    <Dialog size="xl" title={t('sheetTemplates.title', 'Templates')} onClose={onClose}>
      <div className="grid min-h-96 content-start gap-5">
        <div className="flex flex-wrap items-center gap-2">
          <div className="w-64">
            <SearchField label={t('sheetTemplates.search', 'Search templates')} value={search} onChange={setSearch} />
          </div>
          <span className="flex-1" />
          {!book.isReadOnly && (
            <Button onClick={() => dialog.set({ kind: 'saveTemplate' })}>
              {t('sheetTemplates.saveAs', 'Save as template')}
            </Button>
          )}
        </div>
        <QueryView
          query={query}
          errorTitle={t('sheetTemplates.failed', 'Templates could not be loaded')}
          skeleton={
            <div className={`${galleryGrid} gap-y-6`}>
              {Array.from({ length: 4 }, (_, at) => (
                <TemplateCardSkeleton key={at} />
              ))}
            </div>
          }
        >
          {(templates) => {
            const found = templates.filter((template) => matches(template, search))
            if (templates.length === 0)
              return (
                <EmptyState
                  icon={LayoutTemplate}
                  title={t('sheetTemplates.none', 'No templates yet')}
                  text={t('sheetTemplates.noneText', 'Save a workbook that you begin again and again as a template.')}
                />
              )
            if (found.length === 0)
              return (
                <EmptyState
                  icon={SearchX}
                  title={t('sheetTemplates.noMatch', 'No templates match')}
                  actions={<Button onClick={() => setSearch('')}>{t('common:clearFilters', 'Clear filters')}</Button>}
                />
              )
            return (
              <ul className={`${galleryGrid} gap-y-6`} aria-label={t('sheetTemplates.title', 'Templates')}>
                {found.map((template) => {
                  const isOpening = open.isPending && open.variables.template.id === template.id
                  return (
                    <li key={template.id} aria-busy={isOpening} className="relative min-w-0 aria-busy:animate-skeleton">
                      <TemplateCard
                        template={{
                          ...template,
                          ...picture,
                          original: picture,
                          category: template.category ?? '',
                          rootCategory: '',
                          isOwn: template.source === 'workspace',
                          isDraft: template.status === 'draft',
                        }}
                        facts={
                          template.description ??
                          t('sheetTemplates.sheets', {
                            defaultValue_one: '{{count}} sheet',
                            defaultValue_other: '{{count}} sheets',
                            count: template.page_count,
                          })
                        }
                        isOpen={false}
                        onOpen={() => begin(template)}
                      />
                      {template.source === 'workspace' && template.created_by === userId && (
                        <span className="absolute end-1.5 top-1.5">
                          <MoreMenu
                            size="sm"
                            entries={[
                              {
                                label: t('sheetTemplates.edit', 'Edit'),
                                icon: Pencil,
                                onSelect: () => setEdited(template),
                              },
                              'line',
                              {
                                label: t('common:delete', 'Delete'),
                                icon: Trash2,
                                danger: true,
                                onSelect: () => void askToRemove(template),
                              },
                            ]}
                          />
                        </span>
                      )}
                    </li>
                  )
                })}
              </ul>
            )
          }}
        </QueryView>
      </div>
    </Dialog>
  )
}
