/*
 * Draws one app as a list row with a switch, a line about its state and, if it is on, its menu
 * items to unfold. What is enabled, core, hidden or busy comes from the shared state object, and
 * the row itself remembers only whether it was unfolded. A search overrides that memory without
 * changing it. Switching is merely reported through onToggle, so the switch moves once the state
 * does.
 */
import { ChevronDown, ChevronUp, LayoutGrid } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { toneOfName } from '~/shared/ui/nameMarks'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { toneClasses } from '~/shared/ui/tones'
import type { CatalogueApp } from './apps'
import { MenuItems, type SwitchedApps } from './MenuItems'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = {
  app: CatalogueApp
  state: SwitchedApps
  /** Its menu items are what somebody looks for. */
  isSearched: boolean
}

/** One app with its switch; its menu items unfold below it. */
export function AppRow({ app, state, isSearched }: Props) {
  const { t } = useTranslation('admin')
  const [isUnfolded, setUnfolded] = useState(false)
  const { id, name, navItems, icon: Icon = LayoutGrid } = app
  const isOn = state.enabled.has(id)
  // An app that is off shows no menu items, and one without items has nothing to unfold, so
  // neither gets the arrow.
  const canOpen = isOn && navItems.length > 0
  // A search forces the row open, but isUnfolded keeps its value, so the row returns to its former
  // shape afterwards. The same holds when an app is switched off and on again.
  const isOpen = canOpen && (isUnfolded || isSearched)
  // The arrow is left out during a search, since the row could not be closed then. The second line
  // then shows the description of an app that is on, while one that is off still goes through
  // AppState and can tell since when.
  return (
    <li>
      <div className="flex min-h-14 items-center gap-3 py-1.5">
        <span className="flex size-8 shrink-0 items-center justify-center rounded-md border">
          <Icon size={18} aria-hidden className={isOn ? toneClasses[toneOfName(id)].text : 'text-subtle-foreground'} />
        </span>
        <span className="min-w-0 flex-1 text-sm">
          <span className={classes('flex items-center gap-2 font-medium', !isOn && 'text-muted-foreground')}>
            {name}
            {state.core.has(id) && <Tag>{t('apps.core', 'Core')}</Tag>}
          </span>
          <span className="block truncate text-xs text-muted-foreground">
            {isOn && isSearched ? app.description : <AppState app={app} state={state} isOpen={isOpen} />}
          </span>
        </span>
        {canOpen && !isSearched && (
          <IconButton
            size="sm"
            icon={isOpen ? ChevronUp : ChevronDown}
            label={t('apps.itemsOf', 'Menu items of {{name}}', { name })}
            aria-expanded={isOpen}
            onClick={() => setUnfolded(!isOpen)}
          />
        )}
        <Switch
          hideLabel
          label={name}
          value={isOn}
          disabled={state.isBusy || !state.mayChange}
          onChange={(next) => state.onToggle(id, next)}
        />
      </div>
      {isOpen && (
        <div className="ps-11 pb-2">
          <MenuItems items={navItems} state={state} />
        </div>
      )}
    </li>
  )
}

/**
 * Picks the small line below the name. An app that is off shows since when, or its description if
 * no date is known; one that is on shows its description until there is something to say about its
 * items.
 */
function AppState({ app, state, isOpen }: { app: CatalogueApp; state: SwitchedApps; isOpen: boolean }) {
  const { t } = useTranslation('admin')
  const since = state.offSince(app.id)
  if (!state.enabled.has(app.id)) {
    return (
      <>
        {since ? (
          <>
            <MarkedText text={t('apps.off', 'Off since {{when}}')} values={{ when: <Moment value={since} /> }} />
          </>
        ) : (
          app.description
        )}
      </>
    )
  }
  // isHidden is evaluated for each item and, as AppsTab supplies it, includes choices not saved
  // yet, so the number changes as soon as an item is toggled.
  const hidden = app.navItems.filter((item) => state.isHidden(item.id)).length
  // A closed row with nothing hidden keeps its description. With five items, two of them hidden,
  // the line reads "5 menu items, 2 hidden" whether open or closed; with none hidden, an open row
  // reads "5 menu items".
  if (!isOpen && hidden === 0) return app.description
  const all = t('apps.items', {
    count: app.navItems.length,
    defaultValue_one: '{{count}} menu item',
    defaultValue_other: '{{count}} menu items',
  })
  return hidden > 0 ? t('apps.itemsHidden', '{{items}}, {{hidden}} hidden', { items: all, hidden }) : all
}
