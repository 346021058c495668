/*
 * Shows the stored templates and, after them, the built-in starters, and begins a new workbook
 * from the one that is chosen. Stored ones come from a query and starters from a list in code, so
 * each kind has its own search, yet both end in the same card and the same begin function. One
 * search text filters both. Whoever may change a stored template also gets a menu, from which
 * editing takes the place of the whole gallery and deleting asks first.
 */
import { Pencil, SearchX, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { storedLook } from '~/modules/sheets/grid/storedLook'
import { paintBook } from '~/modules/sheets/picture/paintBook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import type { Text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SayReady } from '~/packages/core/templates/readyTexts'
import { useReadyWords } from '~/packages/core/templates/useReadyWords'
import type { Translate } from '~/packages/core/translations'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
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
import { type Starter, starters } from './starters'
import { useSheetTemplates } from './useSheetTemplates'

/** The size of the pictures that workbooks have. */
const picture = { width: 480, height: 360, unit: 'px' }

/**
 * What a card needs beyond an id and a name. It is spread first, so whatever a template brings
 * itself wins over it.
 */
const blank: Omit<CanvasTemplate, 'id' | 'name'> = {
  ...picture,
  original: picture,
  category: '',
  rootCategory: '',
  tags: null,
  page_count: 1,
  thumbnail_url: null,
  isOwn: false,
  isDraft: false,
}

/**
 * The fields are joined into one text and the search is looked for as one phrase, without regard
 * to case or outer spaces. Null parts add nothing, and an empty search matches everything. A name
 * Trip with the description Costs is found by "trip costs".
 */
const matches = ({ name, description, category, tags }: SheetTemplate, wanted: string) =>
  [name, description, category, ...tags].join(' ').toLowerCase().includes(wanted.trim().toLowerCase())

/**
 * Starters are searched in the language they are shown in, not by their English words.
 */
const isSaid = ({ name, about }: Starter, wanted: string, t: Translate) =>
  `${t(name.key, name.english)} ${t(about.key, about.english)}`.toLowerCase().includes(wanted.trim().toLowerCase())

/** Those that everybody has. Whoever keeps them reads them as they are written. */
const inWords = (template: SheetTemplate, say: SayReady): SheetTemplate =>
  template.isForAll
    ? { ...template, name: say(template.name), description: template.description && say(template.description) }
    : template

/** Templates for workbooks. Choosing one begins a workbook of one's own. */
export function TemplateGallery({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('sheets')
  const navigate = useNavigate()
  const { dialog, book } = useSheetEditor()
  const { query, mayChange, open, remove } = useSheetTemplates()
  const say = useReadyWords()
  const [search, setSearch] = useState('')
  // The template being edited. The search text lives beside it and is still there when the edit
  // dialog closes.
  const [edited, setEdited] = useState<SheetTemplate>()
  // Each starter is built in the current language and painted as a picture. Keeping the result
  // spares painting them all again at every letter typed into the search.
  const pictures = useMemo(() => {
    // Inside this block say takes a text with a key. The outer one takes the words of a stored
    // template.
    const say = (words: Text) => t(words.key, words.english)
    return new Map(starters.map(({ id, make }) => [id, paintBook(storedLook(make(say), book.customs))]))
  }, [t, book])
  // A second click begins the same workbook.
  const [newId] = useState(() => crypto.randomUUID())
  const begin = (template: SheetTemplate | Starter) => {
    // While one workbook is being made, further clicks on any card are ignored.
    if (open.isPending) return
    open.mutate(
      { id: newId, template },
      {
        onSuccess: (id) => {
          // Without an id there is nothing to go to, so the gallery stays open.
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
      text: t('sheetTemplates.removeText', 'Spreadsheets that were made from it stay. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    // Nothing is deleted until the question has been answered with yes.
    if (await askToConfirm(question)) remove.mutate(template)
  }
  // This has to stand below all hooks, which must run in the same order whether or not a template
  // is being edited.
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
            // Templates that one may change keep their stored words, because the edit form starts
            // from them and would otherwise save a translation over the original. The others are
            // translated before the search, so that it finds what is seen on the card.
            const found = templates
              .map((one) => (mayChange(one) ? one : inWords(one, say)))
              .filter((template) => matches(template, search))
            const begun = starters.filter((starter) => isSaid(starter, search, t))
            // The message appears only when neither list has a match. One starter is enough to
            // show the list.
            if (found.length + begun.length === 0)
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
                  // The mutation remembers what it was sent, so only the card that was chosen
                  // shows itself as busy.
                  const isOpening = open.isPending && open.variables.template.id === template.id
                  // Category comes after the spread because a stored one may be null, where the
                  // card gets an empty text. Without a description the card tells the number of
                  // sheets instead.
                  return (
                    <li key={template.id} aria-busy={isOpening} className="relative min-w-0 aria-busy:animate-skeleton">
                      <TemplateCard
                        template={{
                          ...blank,
                          ...template,
                          category: template.category ?? '',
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
                      {mayChange(template) && (
                        <span className="absolute end-1.5 top-1.5">
                          <MoreMenu
                            size="sm"
                            entries={[
                              {
                                label: t('sheetTemplates.edit', 'Edit'),
                                icon: Pencil,
                                // Setting this draws the edit dialog instead of the gallery, and
                                // closing that one brings the gallery back.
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
                {begun.map((starter) => (
                  <li key={starter.id} className="min-w-0">
                    <TemplateCard
                      template={{
                        ...blank,
                        id: starter.id,
                        name: t(starter.name.key, starter.name.english),
                        thumbnail_url: pictures.get(starter.id) ?? null,
                      }}
                      facts={t(starter.about.key, starter.about.english)}
                      isOpen={false}
                      onOpen={() => begin(starter)}
                    />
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
