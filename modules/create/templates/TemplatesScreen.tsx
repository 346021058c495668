import { useQueryClient } from '@tanstack/react-query'
import { FolderX } from 'lucide-react'
import { type KeyboardEvent, Suspense, useEffect, useRef, useState } from 'react'
import { useNavigate, useNavigationType } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { wordsToFind } from '~/shared/drawing/templates/matching/wordsToFind'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { isComposition } from './compositions/compositionIds'
import { useComposedWish } from './compositions/useComposedWish'
import { BusinessActionJourney } from './home/BusinessActionJourney'
import { businessActions } from './home/businessActions'
import { namedTemplateQuery } from './home/homeData'
import { HomeHero } from './home/HomeHero'
import { SourceChoice } from './home/SourceChoice'
import { readLeft, TemplatesHome } from './home/TemplatesHome'
import { TemplateSuggestions } from './home/TemplateSuggestions'
import { useTemplatesHome } from './home/useTemplatesHome'
import { WishField } from './home/WishField'
import { FoundTemplates } from './FoundTemplates'
import { OpenedTemplate } from './OpenedTemplate'
import { TemplatesActions } from './TemplatesActions'
import { useGalleryAddress } from './useGalleryAddress'

const OpenedComposition = lazyPart(() =>
  import('./compositions/OpenedComposition').then((file) => file.OpenedComposition),
)

/** The templates of the workspace and those of the catalogue, with which a design begins. */
export function TemplatesScreen() {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { isStart, goal, place, change, places, isOpening, isMissing, collection, managed } = useGalleryAddress()
  const canMake = useModuleAccess().canAccess('create', 'contribute')
  const home = useTemplatesHome(isStart, place.opened)
  const queryClient = useQueryClient()
  const [workspaceId, groups] = [useWorkspaceId(), usePreviewGroupIds()]
  const words = place.search.trim() ? wordsToFind(place.search) : undefined
  const found = useTemplates({ ...place, search: '', words }, !isOpening && !isMissing)
  const isWide = useMatchMedia('(min-width: 48rem)')
  const hasHero = isStart && isWide && Object.values(home.config.hero).some(Boolean)
  const action = businessActions.find(({ id }) => id === goal)
  const templates = isStart ? home.around : found.templates
  const at = templates.findIndex(({ id }) => id === place.opened)
  const opened = templates[at]
  // Letters only narrow the list; Enter, a link or a goal says what is needed.
  const [isTyping, setTyping] = useState(false)
  const isList = !isStart && goal === undefined
  if (isTyping && !isList) setTyping(false)
  const understood = useComposedWish(place.search)
  const wish = canMake && isList && !isTyping && !isMissing ? understood : undefined
  const gallery = useRef<HTMLDivElement>(null)
  const open = (id: string) => change({ opened: id })
  // A second click leads to the same design.
  const [newId] = useState(() => crypto.randomUUID())
  const begin = ({ id }: CanvasTemplate, language?: string) =>
    void navigate(`/create/editor?from=${id}&new=${newId}${language ? `&lang=${language}` : ''}`)

  const isBack = useNavigationType() === 'POP'
  const [left] = useState(() => ({ current: isBack ? readLeft() : 0 }))

  // The card that was looked at has the focus again; the first view stays as it was left.
  const last = useRef('')
  useEffect(() => {
    const before = last.current
    last.current = place.opened
    if (!before || place.opened) return
    gallery.current?.querySelector<HTMLElement>(`[data-template="${before}"]`)?.focus({ preventScroll: isStart })
  }, [place.opened, isStart])
  const look = (search: string, isTyped: boolean) => {
    setTyping(isTyped)
    change({ search, opened: '' })
  }
  const openNamed = async (name: string) => {
    const id = await queryClient.fetchQuery(namedTemplateQuery(workspaceId, name, groups))
    // It may stand in another category than the open one.
    if (id) change({ ...galleryStart, search: name, opened: id })
    return Boolean(id)
  }
  const leave = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !place.opened || event.defaultPrevented) return
    event.preventDefault()
    change({ opened: '' })
  }

  return (
    <Page
      title={t('title', 'Templates')}
      scrolls={false}
      path={!isStart && <BackToList href="/create/templates" label={t('toStart', 'Go to the first view')} />}
      beside={isStart && home.hasBoth && <SourceChoice home={home} />}
      actions={
        <TemplatesActions {...{ canMake, managed, collection, arranged: isStart ? home.arranged : undefined }} />
      }
    >
      {/* Escape closes what is looked at, wherever in the gallery the focus is. */}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div ref={gallery} onKeyDown={leave} className="flex min-h-0 flex-1">
        <div className={isStart ? 'scroll-region min-w-0' : 'flex min-w-0 flex-1 flex-col'}>
          <div className="shrink-0 px-4 pb-2 md:px-6">
            {hasHero && <HomeHero hero={home.config.hero} />}
            <div className={classes('mx-auto', (isStart || action) && 'max-w-160', hasHero && 'relative -mt-7')}>
              <WishField
                value={place.search}
                onChange={isStart ? undefined : (search) => look(search, true)}
                onWish={(search) => look(search, false)}
                openNamed={openNamed}
                suggest={
                  isStart
                    ? (typed) => (
                        <TemplateSuggestions
                          wish={typed}
                          nameOf={home.nameOf}
                          onOpen={(id) => change({ search: typed, opened: id })}
                        />
                      )
                    : undefined
                }
              />
            </div>
          </div>
          {action ? (
            <div className="scroll-region px-4 md:px-6">
              <BusinessActionJourney key={action.id} action={action} />
            </div>
          ) : isStart ? (
            <TemplatesHome home={home} left={left} opened={place.opened} onOpen={open} />
          ) : (
            <>
              <TemplateCategories
                place={place}
                onChange={(next) => change({ ...next, opened: '' })}
                ofWorkspace={places.own}
              />
              {isMissing || goal !== undefined ? (
                <EmptyState
                  icon={FolderX}
                  title={t('noPlace', 'This collection is not here')}
                  text={t('noPlaceText', 'It was moved or removed, or it is for others.')}
                  actions={<Button onClick={() => change(galleryStart)}>{t('allTemplates', 'All templates')}</Button>}
                />
              ) : (
                <FoundTemplates
                  wish={wish}
                  found={found}
                  place={place}
                  places={places}
                  onChange={change}
                  onUse={canMake ? begin : undefined}
                />
              )}
            </>
          )}
        </div>
        {wish && isComposition(place.opened) && (
          <Suspense>
            <OpenedComposition wish={wish} id={place.opened} onOpen={open} />
          </Suspense>
        )}
        {opened && (
          <OpenedTemplate
            key={opened.id}
            template={opened}
            previous={templates[at - 1]}
            next={templates[at + 1]}
            canMake={canMake}
            onOpen={open}
            onBegin={begin}
          />
        )}
      </div>
    </Page>
  )
}
