import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { homeBlockParts } from '~/modules/create/templates/home/homeBlockParts'
import { type HomeBlock, knownBlocks } from '~/modules/create/templates/home/homeConfig'
import type { TemplateShelf } from '~/modules/create/templates/home/homeData'
import { type TemplatesHomeState, useTemplatesHome } from '~/modules/create/templates/home/useTemplatesHome'
import { ManagersOnly } from '~/modules/create/templates/ManagersOnly'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useTemplateTaxonomy } from '~/shared/drawing/templates/gallery/useTemplateTaxonomy'
import { templateCategoriesQuery } from '~/shared/drawing/templates/templatesData'
import { useSharedTemplates } from '~/shared/drawing/templates/useSharedTemplates'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SortableRows } from '~/shared/ui/SortableRows'
import { Switch } from '~/shared/ui/Switch'
import { arrangedHomeQuery } from './arrangedHome'
import { CollectionTicks } from './CollectionTicks'
import { FeaturedSettings } from './FeaturedSettings'
import { HeroSettings } from './HeroSettings'
import { MetricChoice } from './MetricChoice'
import { type Arrangement, useArrangement } from './useArrangement'

const idOf = ({ places }: TemplateShelf) => places.at(-1) ?? ''

/** Collections are ticked in their tree; what belongs to those that are chosen stands beside it. */
function CollectionChoice({
  shelves,
  chosen,
  onToggle,
  children,
}: {
  shelves: TemplateShelf[]
  chosen: string[]
  onToggle: (id: string) => void
  children?: ReactNode
}) {
  const { t, i18n } = useTranslation('studio')
  const taxonomy = useTemplateTaxonomy()
  const catalogue = useQuery(templateCategoriesQuery(i18n.language))
  return (
    <div className="flex flex-wrap gap-x-8 gap-y-4">
      <div className="max-h-80 w-60 shrink-0 overflow-y-auto">
        <CollectionTicks
          label={t('templates.collections', 'Collections')}
          tree={[...(taxonomy.data ?? []), ...(catalogue.data ?? [])]}
          open={new Set(shelves.map(idOf).filter(Boolean))}
          chosen={new Set(chosen)}
          onToggle={onToggle}
        />
      </div>
      {children && <div className="min-w-60 flex-1">{children}</div>}
    </div>
  )
}

type SettingsProps = { block: HomeBlock; home: TemplatesHomeState; arrangement: Arrangement }

/** What can be chosen about a block. The others show what they hold. */
function BlockSettings({ block, home, arrangement: { config, change } }: SettingsProps) {
  const { featured_collections: featured, collection_carousels: rows, overview } = config
  const { shelves = [] } = home
  if (block === 'overview') return <MetricChoice overview={overview} onChange={(next) => change({ overview: next })} />
  if (block === 'featured_collections') {
    const setItems = (items: typeof featured.items) => change({ featured_collections: { ...featured, items } })
    const toggle = (id: string) => {
      const others = featured.items.filter(({ collection_id }) => collection_id !== id)
      const added = { collection_id: id, custom_title: null, custom_thumbnail: null, sort: others.length }
      setItems(others.length < featured.items.length ? others : [...others, added])
    }
    return (
      <CollectionChoice
        shelves={shelves}
        chosen={featured.items.map(({ collection_id }) => collection_id)}
        onToggle={toggle}
      >
        <FeaturedSettings items={featured.items} shelves={shelves} onChange={setItems} />
      </CollectionChoice>
    )
  }
  if (block === 'collection_carousels') {
    const chosen = rows.carousels.map(({ collection_id }) => collection_id)
    const toggle = (id: string) => {
      const next = chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]
      change({ collection_carousels: { ...rows, carousels: next.map((collection_id) => ({ collection_id })) } })
    }
    return <CollectionChoice shelves={shelves} chosen={chosen} onToggle={toggle} />
  }
  const { Part } = homeBlockParts[block]
  return (
    <div inert>
      <Part home={home} opened="" onOpen={() => undefined} isUntitled />
    </div>
  )
}

/** Counts at once, and not only for this page: lists, searches and suggestions follow it, too. */
function SharedTemplatesSwitch() {
  const { t } = useTranslation('studio')
  const { isOn, change } = useSharedTemplates()
  return (
    <div className="mb-6">
      <Switch
        label={t('arrange.shared', 'Shared templates')}
        help={t(
          'arrange.sharedText',
          'Without them, people find only the templates of your workspace, here and in the editor',
        )}
        value={isOn}
        onChange={change}
      />
    </div>
  )
}

function ArrangedHome({ arrangement }: { arrangement: Arrangement }) {
  const { t } = useTranslation('studio')
  const home = useTemplatesHome(true, '')
  const { config, change } = arrangement
  const titleOf = (block: HomeBlock) => t(homeBlockParts[block].title.key, homeBlockParts[block].title.english)
  return (
    <>
      <SharedTemplatesSwitch />
      <HeroSettings {...arrangement} />
      <SortableRows
        label={t('arrange.blocks', 'Parts of the page')}
        rows={knownBlocks(config).map((id) => ({ id }))}
        nameOf={({ id }) => titleOf(id)}
        // Blocks that only a newer version knows stay, too.
        onOrder={(order) =>
          Promise.resolve(
            change({ block_order: [...order, ...config.block_order.filter((block) => !order.includes(block))] }),
          )
        }
        isTall
      >
        {({ id }) => (
          <section aria-label={titleOf(id)} className="min-w-0 flex-1">
            <div className="flex h-8 items-center">
              <h2 className="heading flex-1 text-lg">{titleOf(id)}</h2>
              <Switch
                label={titleOf(id)}
                hideLabel
                value={config[id].enabled}
                onChange={(enabled) => change({ [id]: { ...config[id], enabled } })}
              />
            </div>
            {config[id].enabled && (
              <div className="mt-3">
                <BlockSettings block={id} home={{ ...home, config }} arrangement={arrangement} />
              </div>
            )}
          </section>
        )}
      </SortableRows>
    </>
  )
}

type Stored = Parameters<typeof useArrangement>[1]

function ArrangePage({ workspaceId, stored }: { workspaceId: string; stored: Stored }) {
  const { t } = useTranslation('studio')
  const arrangement = useArrangement(workspaceId, stored)
  return (
    <Page
      title={t('templates:title', 'Templates')}
      actions={
        <>
          <Button variant="ghost" loading={false} onClick={arrangement.cancel}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button variant="primary" loading={arrangement.isPublishing} onClick={arrangement.publish}>
            {t('arrange.publish', 'Publish')}
          </Button>
        </>
      }
    >
      <ArrangedHome arrangement={arrangement} />
    </Page>
  )
}

function StoredHome() {
  const { t } = useTranslation('studio')
  const workspaceId = useWorkspaceId()
  const query = useQuery(arrangedHomeQuery(workspaceId))
  if (query.data) return <ArrangePage key={workspaceId} workspaceId={workspaceId} stored={query.data} />
  return (
    <Page title={t('templates:title', 'Templates')}>
      <QueryView query={query} errorTitle={t('arrange.notRead', 'The page could not be loaded')}>
        {() => null}
      </QueryView>
    </Page>
  )
}

/** The first view of the templates as its own settings, for those who keep the templates in order. */
export const ArrangeScreen = () => (
  <ManagersOnly>
    <StoredHome />
  </ManagersOnly>
)
