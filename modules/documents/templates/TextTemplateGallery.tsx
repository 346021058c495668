import { useQuery } from '@tanstack/react-query'
import { ExternalLink, FilePen, LayoutTemplate, Settings2, WifiOff } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { PaperView } from '~/modules/documents/services/PaperView'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { SayReady } from '~/packages/core/templates/readyTexts'
import { useReadyWords } from '~/packages/core/templates/useReadyWords'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateList, useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplatePreview } from '~/shared/drawing/templates/gallery/TemplatePreview'
import { usedCategoriesQuery } from '~/shared/drawing/templates/templatesData'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import { beginFromAddress } from './beginFrom'
import { TemplateMiniature } from './TextMiniature'
import { textTemplateQuery } from './textTemplate'

const EditTextTemplate = lazyPart(() => import('./EditTextTemplate').then((file) => file.EditTextTemplate))
const BusinessTemplates = lazyPart(() => import('./BusinessTemplates').then((file) => file.BusinessTemplates))

/** All pages of a template, one below the other. */
function TemplateText({ id, name }: { id: string; name: string }) {
  const { t } = useTranslation('templates')
  const template = useQuery(textTemplateQuery(id, useWorkspaceId()))
  return (
    <QueryView
      query={template}
      size="panel"
      errorTitle={t('notShown', 'This template could not be loaded')}
      skeleton={<div aria-hidden className="aspect-3/4 animate-skeleton rounded-xs bg-muted" />}
    >
      {({ html, page_settings }) => (
        <PaperView html={html} name={name} settings={normalizePageSettings(page_settings)} />
      )}
    </QueryView>
  )
}

type BarProps = {
  place: GalleryPlace
  onChange: (next: Partial<GalleryPlace>) => void
  onBusiness: () => void
}

type PillProps = { isChosen: boolean; onClick: () => void; children: string }

const Pill = ({ isChosen, onClick, children }: PillProps) => (
  <button
    type="button"
    aria-pressed={isChosen}
    onClick={onClick}
    className={classes(
      'touch-target relative h-7 shrink-0 rounded-full px-3 text-sm font-medium whitespace-nowrap first-letter:uppercase',
      isChosen ? 'bg-foreground text-background' : 'bg-muted text-muted-foreground hover:text-foreground',
    )}
  >
    {children}
  </button>
)

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

/** What is looked for, among whose templates, and in which of their categories. */
function GalleryBar({ place, onChange: change, onBusiness }: BarProps) {
  const { t } = useTranslation('editor')
  const { canAccess } = useModuleAccess()
  const say = useReadyWords()
  const { data: categories = [] } = useQuery(usedCategoriesQuery(useWorkspaceId(), 'document'))
  const places = [
    { id: 'mine', label: t('textTemplates.mine', 'Mine') },
    { id: 'own', label: t('textTemplates.workspace', 'Workspace') },
    { id: 'catalogue', label: t('textTemplates.catalogue', 'Zorvex') },
  ]
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-2 border-b px-4 py-2 md:px-6">
      <div className="w-full sm:w-64">
        <SearchField
          label={t('templates:search', 'Search templates')}
          value={place.search}
          onChange={(next) => change({ search: next, opened: '' })}
        />
      </div>
      <fieldset aria-label={t('textTemplates.from', 'Whose templates')} className="flex gap-1.5">
        {places.map(({ id, label }) => (
          <Pill
            key={id}
            isChosen={place.category === id}
            onClick={() => change({ category: place.category === id ? '' : id, opened: '' })}
          >
            {label}
          </Pill>
        ))}
      </fieldset>
      {canAccess('sales', 'view') && (
        <span className="-ms-2.5 sm:ms-auto">
          <Button size="sm" variant="ghost" onClick={onBusiness}>
            {t('textTemplates.business', 'Business documents')}
          </Button>
        </span>
      )}
      {categories.length > 0 && (
        <fieldset
          aria-label={t('templates:category', 'Category')}
          className="flex w-full min-w-0 gap-1.5 overflow-x-auto py-1 [scrollbar-width:none]"
        >
          {categories.map((category) => {
            const isChosen = isSame(place.below, category)
            return (
              <Pill
                key={category}
                isChosen={isChosen}
                onClick={() => change({ below: isChosen ? '' : category, opened: '' })}
              >
                {say(category)}
              </Pill>
            )
          })}
        </fieldset>
      )}
    </div>
  )
}

/** What a template is for, and what it says of itself. */
const factsOf = ({ category, description }: CanvasTemplate, say: SayReady) =>
  [category && say(category.charAt(0).toUpperCase() + category.slice(1)), description].filter(Boolean).join(' · ')

type Props = {
  /** The document below, whose text can take the place of a template's. */
  documentId?: string
  onClose: () => void
}

/** Templates for documents, over the editor. Choosing one begins a document of one's own. */
export function TextTemplateGallery({ documentId, onClose }: Props) {
  const { t } = useTranslation('editor')
  const say = useReadyWords()
  const navigate = useNavigate()
  const [search] = useSearchParams()
  const [place, setPlace] = useState<GalleryPlace>({ ...galleryStart, opened: search.get('opened') ?? '' })
  const change = (next: Partial<GalleryPlace>) => setPlace((now) => ({ ...now, ...next }))
  const found = useTemplates({ ...place, kind: 'document' })
  const { templates } = found
  const at = templates.findIndex(({ id }) => id === place.opened)
  const opened = templates[at]
  const { canAccess } = useModuleAccess()
  const canMake = canAccess('create', 'contribute')
  const [edited, setEdited] = useState<CanvasTemplate>()
  const [isBeginning, setBeginning] = useState(false)
  const [showsBusiness, setBusiness] = useState(false)
  const isOnline = useOnline()
  // A second click leads to the same document.
  const [newId] = useState(() => crypto.randomUUID())

  /** The open document is left, so its last words are saved before. */
  const begin = async ({ id }: CanvasTemplate) => {
    if (isBeginning) return
    setBeginning(true)
    try {
      await saveOpenWork()
      void navigate(beginFromAddress(id, newId))
    } catch {
      showToast({
        kind: 'error',
        title: t('textTemplates.notLeft', 'Your document could not be saved'),
        text: t('textTemplates.notLeftText', 'It stays open, so that nothing is lost. Try again in a moment.'),
      })
      setBeginning(false)
    }
  }
  const none = isOnline ? (
    <EmptyState
      icon={LayoutTemplate}
      title={t('textTemplates.none', 'No templates here yet')}
      text={t('textTemplates.noneText', 'Write a document, and choose “Save as template” on the File tab.')}
    />
  ) : (
    <EmptyState
      icon={WifiOff}
      title={t('textTemplates.offline', 'Templates need a connection')}
      text={t(
        'textTemplates.offlineText',
        'Your document below works without one. The templates are back as soon as you are online.',
      )}
    />
  )
  if (edited)
    return (
      <Suspense>
        <EditTextTemplate template={edited} documentId={documentId} onClose={() => setEdited(undefined)} />
      </Suspense>
    )
  if (showsBusiness)
    return (
      <Suspense>
        <BusinessTemplates onClose={() => setBusiness(false)} />
      </Suspense>
    )
  return (
    <WindowDialog title={t('textTemplates.title', 'New from Template')} onClose={onClose}>
      <div className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          <GalleryBar place={place} onChange={change} onBusiness={() => setBusiness(true)} />
          {!isOnline && templates.length === 0 ? (
            none
          ) : (
            <TemplateList
              found={found}
              place={place}
              onChange={change}
              onUse={canMake ? (template) => void begin(template) : undefined}
              none={none}
              drawCard={(template) => ({
                facts: factsOf(template, say),
                picture: <TemplateMiniature id={template.id} />,
              })}
            />
          )}
        </div>
        {opened && (
          <TemplatePreview
            template={opened}
            facts={factsOf(opened, say)}
            previous={templates[at - 1]}
            next={templates[at + 1]}
            onOpen={(id) => change({ opened: id })}
            actions={
              canMake && (
                <>
                  {opened.isOwn && (
                    <>
                      <IconButton
                        icon={Settings2}
                        label={t('textTemplates.settings', 'Template settings')}
                        onClick={() => setEdited(opened)}
                      />
                      <IconButton
                        icon={FilePen}
                        label={t('templates:edit', 'Edit template')}
                        onClick={() => void navigate(`/create/document-editor?template=${opened.id}`)}
                      />
                    </>
                  )}
                  <IconButton
                    icon={ExternalLink}
                    label={t('textTemplates.inNewTab', 'Begin in a new tab')}
                    onClick={() => window.open(beginFromAddress(opened.id), '_blank', 'noopener')}
                  />
                  <Button variant="primary" loading={isBeginning} onClick={() => begin(opened)}>
                    {t('templates:use', 'Use template')}
                  </Button>
                </>
              )
            }
          >
            <TemplateText key={opened.id} id={opened.id} name={opened.name} />
          </TemplatePreview>
        )}
      </div>
    </WindowDialog>
  )
}
