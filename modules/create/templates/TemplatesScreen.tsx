import { FileText, FolderX, ListTree, Plus } from 'lucide-react'
import { type KeyboardEvent, Suspense, useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { TemplateList, useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { SearchField } from '~/shared/ui/SearchField'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { OpenedTemplate } from './OpenedTemplate'
import { useGalleryAddress } from './useGalleryAddress'
import { useTemplateManagerRole } from './useTemplateManagerRole'

const NewTemplateDialog = nextPart(() =>
  import('~/modules/create/projects/new/NewTemplateDialog').then((file) => file.NewTemplateDialog),
)

/** The templates of the workspace and those of the catalogue, with which a design begins. */
export function TemplatesScreen() {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { place, change, ofWorkspace, isOpening, isMissing, collection, managed } = useGalleryAddress()
  const canMake = useModuleAccess().canAccess('create', 'contribute')
  const { isManager } = useTemplateManagerRole()
  const found = useTemplates(place, !isOpening && !isMissing)
  const { templates } = found
  const at = templates.findIndex(({ id }) => id === place.opened)
  const opened = templates[at]
  const gallery = useRef<HTMLDivElement>(null)
  // A second click leads to the same design.
  const [newId] = useState(() => crypto.randomUUID())
  const begin = ({ id }: CanvasTemplate, language?: string) =>
    void navigate(`/create/editor?from=${id}&new=${newId}${language ? `&lang=${language}` : ''}`)
  const [isMaking, setMaking] = useState(false)

  // The card that was looked at has the focus again.
  const last = useRef('')
  useEffect(() => {
    const left = last.current
    last.current = place.opened
    if (left && !place.opened) gallery.current?.querySelector<HTMLElement>(`[data-template="${left}"]`)?.focus()
  }, [place.opened])
  const isWide = useMatchMedia('(min-width: 48rem)')
  const search = (
    <SearchField
      label={t('search', 'Search templates')}
      value={place.search}
      onChange={(next) => change({ search: next, opened: '' })}
    />
  )
  const leave = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !place.opened || event.defaultPrevented) return
    event.preventDefault()
    change({ opened: '' })
  }

  return (
    <Page
      title={t('title', 'Templates')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {isWide && <div className="w-56 min-w-0 shrink">{search}</div>}
          {canMake && (
            <IconButton
              icon={FileText}
              label={t('forDocuments', 'Templates for documents')}
              onClick={() => void navigate('/create/document-editor?templates=1')}
            />
          )}
          {isManager &&
            (isWide ? (
              <Button icon={ListTree} onClick={() => void navigate(managed)}>
                {t('manage', 'Manage')}
              </Button>
            ) : (
              <IconButton icon={ListTree} label={t('manage', 'Manage')} onClick={() => void navigate(managed)} />
            ))}
          {canMake && (
            <Button icon={Plus} onClick={() => setMaking(true)}>
              {t('new', 'New Template')}
            </Button>
          )}
        </>
      }
    >
      {/* Escape closes what is looked at, wherever in the gallery the focus is. */}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div ref={gallery} onKeyDown={leave} className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          {!isWide && <div className="shrink-0 px-4 pb-1">{search}</div>}
          <TemplateCategories
            place={place}
            onChange={(next) => change({ ...next, opened: '' })}
            ofWorkspace={ofWorkspace}
          />
          {isMissing ? (
            <EmptyState
              icon={FolderX}
              title={t('noPlace', 'This collection is not here')}
              text={t('noPlaceText', 'It was moved or removed, or it is for others.')}
              actions={<Button onClick={() => change(galleryStart)}>{t('allTemplates', 'All templates')}</Button>}
            />
          ) : (
            <TemplateList found={found} place={place} onChange={change} onUse={canMake ? begin : undefined} />
          )}
        </div>
        {opened && (
          <OpenedTemplate
            key={opened.id}
            template={opened}
            previous={templates[at - 1]}
            next={templates[at + 1]}
            canMake={canMake}
            onOpen={(id) => change({ opened: id })}
            onBegin={begin}
          />
        )}
      </div>
      {isMaking && (
        <Suspense>
          <NewTemplateDialog collection={collection} onClose={() => setMaking(false)} />
        </Suspense>
      )}
    </Page>
  )
}
