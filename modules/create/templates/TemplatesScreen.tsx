import { Copy, FileText, Plus } from 'lucide-react'
import { type KeyboardEvent, Suspense, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { TemplateList, useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplatePreview } from '~/shared/drawing/templates/gallery/TemplatePreview'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { SearchField } from '~/shared/ui/SearchField'
import { useDuplicateTemplate } from './useDuplicateTemplate'

const NewTemplateDialog = nextPart(() =>
  import('~/modules/create/projects/new/NewTemplateDialog').then((file) => file.NewTemplateDialog),
)

const names = Object.keys(galleryStart) as (keyof GalleryPlace)[]

/** What the address opens, so that a link leads to the same templates. */
function useGalleryAddress() {
  const [search, setSearch] = useSearchParams()
  const place = Object.fromEntries(names.map((name) => [name, search.get(name) ?? ''])) as GalleryPlace
  const change = (next: Partial<GalleryPlace>) =>
    setSearch(
      (before) => {
        const after = new URLSearchParams(before)
        for (const name of names) {
          const value = next[name]
          if (value) after.set(name, value)
          else if (value === '') after.delete(name)
        }
        return after
      },
      { replace: true },
    )
  return { place, change }
}

/** The templates of the workspace and those of the catalogue, with which a design begins. */
export function TemplatesScreen() {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { place, change } = useGalleryAddress()
  const canMake = useModuleAccess().canAccess('create', 'contribute')
  const found = useTemplates(place)
  const { templates } = found
  const at = templates.findIndex(({ id }) => id === place.opened)
  const opened = templates[at]
  const gallery = useRef<HTMLDivElement>(null)
  // A second click leads to the same design.
  const [newId] = useState(() => crypto.randomUUID())
  const begin = ({ id }: CanvasTemplate) => void navigate(`/create/editor?from=${id}&new=${newId}`)

  const { duplicate, isDuplicating } = useDuplicateTemplate((id) => change({ opened: id }))
  const [isMaking, setMaking] = useState(false)

  // The card that was looked at has the focus again.
  const last = useRef('')
  useEffect(() => {
    const left = last.current
    last.current = place.opened
    if (left && !place.opened) gallery.current?.querySelector<HTMLElement>(`[data-template="${left}"]`)?.focus()
  }, [place.opened])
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
          <div className="w-56 min-w-0 shrink">
            <SearchField
              label={t('search', 'Search templates')}
              value={place.search}
              onChange={(search) => change({ search, opened: '' })}
            />
          </div>
          {canMake && (
            <IconButton
              icon={FileText}
              label={t('forDocuments', 'Templates for documents')}
              onClick={() => void navigate('/create/document-editor?templates=1')}
            />
          )}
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
          <TemplateCategories place={place} onChange={(next) => change({ ...next, opened: '' })} />
          <TemplateList found={found} place={place} onChange={change} onUse={canMake ? begin : undefined} />
        </div>
        {opened && (
          <TemplatePreview
            template={opened}
            previous={templates[at - 1]}
            next={templates[at + 1]}
            onOpen={(id) => change({ opened: id })}
            actions={
              canMake && (
                <>
                  {opened.isOwn && (
                    <>
                      <IconButton
                        icon={Copy}
                        label={t('duplicate', 'Duplicate template')}
                        loading={isDuplicating}
                        onClick={() => duplicate(opened)}
                      />
                      <Button onClick={() => void navigate(`/create/editor?template=${opened.id}`)}>
                        {t('edit', 'Edit template')}
                      </Button>
                    </>
                  )}
                  <Button variant="primary" onClick={() => begin(opened)}>
                    {t('begin', 'Begin with this')}
                  </Button>
                </>
              )
            }
          />
        )}
      </div>
      {isMaking && (
        <Suspense>
          <NewTemplateDialog onClose={() => setMaking(false)} />
        </Suspense>
      )}
    </Page>
  )
}
