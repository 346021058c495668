/*
 * Lets the workspace's navigation be arranged, one tab per section, with a last tab for whole
 * apps. The chosen tab lives in the address, while the arrangement and its mutations come from
 * `useNavigationSettings` and are handed down to `SectionOrder`. There a drag builds a temporary
 * order, the drop turns it into changes, and the temporary order stays on screen until the save
 * has settled. Switching an entry on or off takes a shorter way and saves just that entry.
 */
import { move } from '@dnd-kit/helpers'
import { LayoutGrid, RotateCcw } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { arrangedSection, isUnused, moreGroup } from '~/shared/nav/arrangedSections'
import { navItemId } from '~/shared/nav/navItems'
import type { EntrySection } from '~/shared/nav/navSections'
import { Button } from '~/shared/ui/Button'
import { DragArea } from '~/shared/ui/DragArea'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { AppSwitches } from './AppSwitches'
import { SidebarCustomiseItem } from './SidebarCustomiseItem'
import { SidebarGroupDropZone } from './SidebarGroupDropZone'
import { useNavigationSettings } from './useNavigationSettings'

export function NavigationScreen() {
  const { t } = useTranslation('ui-settings')
  const [address, setAddress] = useSearchParams()
  const settings = useNavigationSettings()
  const { sections, isArranged, reset } = settings
  const chosen = address.get('section')
  // Undefined stands for the apps tab. A missing or unknown `section` in the address falls back to
  // the first section, so an outdated address still opens something; with no sections at all the
  // apps tab is what remains.
  const section = chosen === 'apps' ? undefined : (sections.find(({ id }) => id === chosen) ?? sections[0])
  return (
    <Page
      title={t('navigation.title', 'Navigation')}
      width="form"
      actions={
        isArranged && (
          <Button icon={RotateCcw} loading={reset.isPending} onClick={() => reset.mutate()}>
            {t('navigation.reset', 'Restore order')}
          </Button>
        )
      }
    >
      <p className="pb-4 text-sm text-muted-foreground">
        {t(
          'navigation.use',
          'Hide what your workspace does not use, and put what it uses most first. This applies to everyone.',
        )}
      </p>
      <Tabs<string>
        label={t('navigation.sections', 'Sections')}
        tabs={[
          ...sections.map(({ id, icon, label }) => ({ value: id, icon, label: t(label.key, label.english) })),
          { value: 'apps', icon: LayoutGrid, label: t('navigation.apps', 'Apps') },
        ]}
        value={section?.id ?? 'apps'}
        onChange={(id) => setAddress({ section: id }, { replace: true })}
      />
      {section ? <SectionOrder key={section.id} section={section} settings={settings} /> : <AppSwitches />}
    </Page>
  )
}

type Props = { section: EntrySection; settings: ReturnType<typeof useNavigationSettings> }

/** Ids of entries by the id of their group. */
type Order = Record<string, string[]>

/**
 * Shows the groups of one section and saves where entries are dropped. The screen gives it the
 * section's id as key, so changing tabs mounts it afresh and an order left from another section
 * cannot carry over.
 */
function SectionOrder({ section, settings: { arrangement, hidden, save } }: Props) {
  const { t } = useTranslation('ui-settings')
  // The order works with ids alone, and this map leads from an id back to its entry.
  const entries = new Map(section.groups.flatMap((group) => group.items).map((item) => [navItemId(item), item]))
  const { groups } = arrangedSection(section, arrangement)
  const stored: Order = Object.fromEntries(groups.map(({ id, items }) => [id, items.map(navItemId)]))
  // What is being dragged, and afterwards until the server has answered.
  const [dragged, setDragged] = useState<Order>()
  // Starts from the saved arrangement and gives way to the dragged one as soon as that exists.
  // Clearing `dragged` is therefore enough to return to what is stored.
  const order = dragged ?? stored

  /** What nobody uses yet is behind "More" by itself, and comes out of it by itself. */
  const waits = (id: string) => {
    // An id without an entry counts as not waiting.
    const entry = entries.get(id)
    return entry !== undefined && isUnused(entry, arrangement)
  }
  // Writes each entry of the section, not just the one that moved, since a move shifts its
  // neighbours' positions too. A group `a` holding `x` and `y` gives `x` position 0 and `y`
  // position 1. Entries behind "More" get no position. Their `group_id` is null if they are unused
  // and would be there anyway, and is stored only for entries in use, which would otherwise return
  // to their own group.
  const keep = (next: Order) => {
    const changes = Object.entries(next).flatMap(([group, ids]) =>
      ids.map((nav_item_id, position) =>
        group === moreGroup
          ? { nav_item_id, position: null, group_id: waits(nav_item_id) ? null : group }
          : { nav_item_id, position, group_id: group },
      ),
    )
    // Lets go of the dragged order on failure as well as success. After a failed save the list
    // thus shows the stored order again.
    save.mutate(changes, { onSettled: () => setDragged(undefined) })
  }

  return (
    <DragArea
      onDragOver={(event) => setDragged((before) => move(before ?? stored, event))}
      onDragEnd={(event) => {
        // Without a drag-over there is no new order, so a mere press and release saves nothing. A
        // cancelled drag also falls back to the stored order.
        if (event.canceled || !dragged) setDragged(undefined)
        else keep(dragged)
      }}
    >
      <div className="flex flex-col gap-6 pt-6">
        {groups.map(({ id, title }) => (
          <SidebarGroupDropZone
            key={id}
            id={id}
            title={title && t(title.key, title.english)}
            isEmpty={!order[id]?.some((itemId) => entries.has(itemId))}
            use={
              id === moreGroup
                ? t('navigation.moreUse', 'Behind “More” until somebody uses it. Drag a page up to show it now.')
                : undefined
            }
          >
            {order[id]?.map((itemId, index) => {
              // Ids that lead to no entry are skipped. The group's `isEmpty` counts in the same
              // way, so a group with only such ids shows its hint and not a blank box.
              const entry = entries.get(itemId)
              return (
                entry && (
                  <SidebarCustomiseItem
                    key={itemId}
                    entry={entry}
                    group={id}
                    index={index}
                    disabled={hidden.has(itemId)}
                    onSwitch={(enabled) => save.mutate([{ nav_item_id: itemId, enabled }])}
                  />
                )
              )
            })}
          </SidebarGroupDropZone>
        ))}
      </div>
    </DragArea>
  )
}
