/*
 * Lists the presets in two sections, those made here and those included with the platform, and
 * opens the form to edit or create one. The screen owns the query and the state that says which
 * preset is open. The lists receive the loaded presets and report back through onEdit, from the
 * row's name as well as from its menu. Duplicating, switching and deleting come from usePresets
 * and do not pass through the form.
 */
import { useQuery } from '@tanstack/react-query'
import { CirclePause, CirclePlay, Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { createElement, useState } from 'react'
import { EditorListSection } from '~/modules/operators/services/beginnings/EditorListSection'
import { allPresetsQuery, presetWords, type Preset } from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { appIcon } from '~/shared/apps/appIcons'
import { Button } from '~/shared/ui/Button'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { Tag } from '~/shared/ui/Tag'
import { PresetForm } from './PresetForm'
import { usePresets } from './usePresets'

/** The sets of apps with which workspaces begin. */
export function PresetsScreen() {
  const { t } = useTranslation('flows')
  // Three states in one: undefined means the form is closed, 'new' an empty form, and a preset the
  // one being edited.
  const [edited, setEdited] = useState<Preset | 'new'>()
  const query = useQuery(allPresetsQuery)
  // The form stands beside the QueryView and waits for the data by itself, since a new preset
  // needs the existing keys. A click on 'New Preset' during loading is therefore remembered, and
  // the form appears as soon as the list is there.
  return (
    <Page
      title={t('nav:presets', 'Presets')}
      width="page"
      actions={
        <Button variant="primary" icon={Plus} onClick={() => setEdited('new')}>
          {t('presets.new', 'New Preset')}
        </Button>
      }
    >
      <QueryView query={query} errorTitle={t('presets.failed', 'The presets could not be loaded')}>
        {(presets) => <PresetLists presets={presets} onEdit={setEdited} />}
      </QueryView>
      {edited && query.data && (
        <PresetForm
          preset={edited === 'new' ? undefined : edited}
          presets={query.data}
          onClose={() => setEdited(undefined)}
        />
      )}
    </Page>
  )
}

function PresetLists({ presets, onEdit }: { presets: Preset[]; onEdit: (preset: Preset) => void }) {
  const { t } = useTranslation('flows')
  const { duplicatePreset, switchOn, switchOff, askToDelete } = usePresets(presets)
  // Builds the menu for one preset. It holds one of the two switches, depending on is_active, and
  // for a 'system' preset false stands in the place of the delete entry. Those that end in dots
  // are started with void, as their promise is not awaited here.
  const menuOf = (preset: Preset): MenuEntry[] => [
    { label: t('presets.edit', 'Edit'), icon: Pencil, onSelect: () => onEdit(preset) },
    { label: t('presets.duplicate', 'Duplicate'), icon: Copy, onSelect: () => duplicatePreset(preset) },
    preset.is_active
      ? { label: t('presets.offIt', 'Switch off…'), icon: CirclePause, onSelect: () => void switchOff(preset) }
      : { label: t('presets.on', 'Switch on'), icon: CirclePlay, onSelect: () => switchOn(preset) },
    preset.preset_source !== 'system' && {
      label: t('presets.deleteIt', 'Delete…'),
      icon: Trash2,
      danger: true,
      onSelect: () => void askToDelete(preset),
    },
  ]
  // Shared by both sections, so that own and included presets look and behave alike except for
  // their menus.
  const list = (shown: Preset[]) => (
    <ul className="divide-y rounded-lg border bg-card">
      {shown.map((preset) => (
        <PresetRow key={preset.id} preset={preset} menu={menuOf(preset)} onOpen={() => onEdit(preset)} />
      ))}
    </ul>
  )
  // The two conditions are exact opposites, so each preset appears in one section and in no other.
  // One without any source counts as made here.
  const own = presets.filter(({ preset_source }) => preset_source !== 'system')
  const shipped = presets.filter(({ preset_source }) => preset_source === 'system')
  return (
    <>
      <EditorListSection
        title={t('presets.own', 'Made here')}
        badge={own.length}
        empty={t('presets.empty', 'Duplicate one of those below, or begin a new one')}
      >
        {list(own)}
      </EditorListSection>
      <EditorListSection title={t('presets.shipped', 'Included with the platform')} badge={shipped.length}>
        {list(shipped)}
      </EditorListSection>
    </>
  )
}

function PresetRow({ preset, menu, onOpen }: { preset: Preset; menu: MenuEntry[]; onOpen: () => void }) {
  const { t } = useTranslation('flows')
  const { name, description } = presetWords(preset, t)
  // A missing list of apps counts as 0. The wording follows the plural rules of the language; the
  // English defaults give '1 app' and '3 apps'.
  const apps = preset.include_all_apps
    ? t('presets.allApps', 'All apps')
    : t('presets.appCount', {
        count: preset.app_ids?.length ?? 0,
        defaultValue_one: '{{count}} app',
        defaultValue_other: '{{count}} apps',
      })
  // 'Offered' and 'New workspaces begin with it' are shown for an active preset only, while the
  // tags for the flow follow its mode alone. A preset that is switched off with a flow in preview
  // thus shows 'Off' and 'Flow in preview'. The line below leaves out an empty description, so no
  // separator is left hanging after the apps.
  return (
    <li className="flex items-center gap-3 px-3 py-2.5 text-sm">
      <span className="shrink-0 text-muted-foreground">
        {createElement(appIcon(preset.icon), { size: 18, 'aria-hidden': true })}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-2">
          <RowButton onClick={onOpen}>{name}</RowButton>
          {!preset.is_active && <Tag>{t('presets.isOff', 'Off')}</Tag>}
          {preset.is_active && preset.user_selectable && <Tag color="green">{t('presets.isOffered', 'Offered')}</Tag>}
          {preset.is_active && preset.resolve_by_brand && (
            <Tag color="blue">{t('presets.begins', 'New workspaces begin with it')}</Tag>
          )}
          {preset.onboarding_flow_mode === 'preview' && (
            <Tag color="amber">{t('presets.inPreview', 'Flow in preview')}</Tag>
          )}
          {preset.onboarding_flow_mode === 'live' && <Tag color="blue">{t('presets.isLive', 'Flow is live')}</Tag>}
        </span>
        <span className="block truncate text-xs text-muted-foreground">
          {[apps, description].filter(Boolean).join(' · ')}
        </span>
      </span>
      <MoreMenu name={name} entries={menu} />
    </li>
  )
}
