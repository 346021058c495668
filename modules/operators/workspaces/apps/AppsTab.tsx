/*
 * Manages the apps of one workspace and the visibility of their menu items. AppsTab loads the app
 * rows, and Apps combines them with the catalogue, the hidden items and the presets into one state
 * object for all sections. Changes take two paths: app switches go to the backend directly or
 * after a question in the dialog, while menu item choices gather in pending until the save bar
 * sends them together.
 */
import { useQuery } from '@tanstack/react-query'
import { EyeOff, LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { presetsQuery, presetWords } from '~/modules/operators/services/beginnings/presetsData'
import { workspaceRecordQuery } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import type { AnswerOf } from '~/packages/db/answerOf'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { AppChangeDialog, type AppChangeConfirmation } from './AppChangeDialog'
import { appsOfPreset, filterAppTree, invisibleApps, presetChanges } from './apps'
import { hiddenItemsQuery, workspaceAppsQuery } from './appsData'
import { AppDiscovery } from './AppDiscovery'
import { AppSectionRows } from './AppSectionRows'
import { PrintFeatures } from './PrintFeatures'
import { SeveralMenu } from './SeveralMenu'
import { useAppCatalogue } from './useAppCatalogue'
import { useAppChanges } from './useAppChanges'
import { useAppQuestions } from './useAppQuestions'

type Rows = AnswerOf<typeof workspaceAppsQuery>

/** Which apps a workspace has, and which of their menu items its members see. */
export function AppsTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('admin')
  const apps = useQuery(workspaceAppsQuery(recordId))
  // The key remounts Apps for another workspace, so that unsaved item choices, an open question or
  // a search do not carry over to it.
  return (
    <QueryView query={apps} errorTitle={t('apps.notLoaded', 'Apps could not be loaded')}>
      {(rows) => <Apps key={recordId} workspaceId={recordId} rows={rows} />}
    </QueryView>
  )
}

function Apps({ workspaceId, rows }: { workspaceId: string; rows: Rows }) {
  const { t } = useTranslation('admin')
  const [search, setSearch] = useState('')
  const [isHiddenOnly, setHiddenOnly] = useState(false)
  // Unsaved choices by menu item id, where true means shown. It holds only items that differ from
  // what is stored, so an empty object means there is nothing to save.
  const [pending, setPending] = useState<Record<string, boolean>>({})
  // The open question together with the function that runs on confirmation; undefined while
  // nothing is asked.
  const [question, setQuestion] = useState<AppChangeConfirmation>()
  const { data: hidden = [] } = useQuery(hiddenItemsQuery(workspaceId))
  const { data: presets = [] } = useQuery(presetsQuery)
  const { data: workspace } = useQuery(workspaceRecordQuery(workspaceId))
  const applied = presets.find((preset) => preset.preset_key === workspace?.applied_preset_key)
  const tree = useAppCatalogue()
  const mayChange = opensArea(useOperatorAreas(), 'workspaces')
  const { change, applyPreset, savePreset, saveItems } = useAppChanges(workspaceId)
  const catalogue = tree.flatMap((section) => section.apps)
  const ids = catalogue.map(({ id }) => id)
  // Questions name apps by their catalogue name and fall back to the id for an app that is not in
  // the catalogue.
  const ask = useAppQuestions((id) => catalogue.find((app) => app.id === id)?.name ?? id)

  // A workspace without any row has all apps.
  const enabled = new Set(rows.length === 0 ? ids : rows.filter((row) => row.enabled).map((row) => row.app_id))
  // Without rows nothing can carry the is_core_app flag, so a fixed set of core apps stands in.
  const core = new Set(
    rows.length === 0 ? ['assets', 'chat', 'email'] : rows.filter((row) => row.is_core_app).map((row) => row.app_id),
  )
  // An unsaved choice wins over the stored list. For an item stored as hidden, no entry gives
  // true, while a pending true gives false, as the item is about to be shown.
  const isHidden = (id: string) => !(pending[id] ?? !hidden.includes(id))
  const state = { enabled, isHidden }
  const offSince = (id: string) => rows.find((row) => row.app_id === id)?.updated_at ?? undefined
  // Counts against the stored hidden list and ignores pending, because unsaved choices do not yet
  // affect what members see. An id outside the catalogue gives undefined.
  const shownItems = (id: string | undefined) =>
    catalogue.find((app) => app.id === id)?.navItems.filter((item) => !hidden.includes(item.id)).length
  // Ending a core app has to be allowed explicitly; mayEndCore is false unless the caller passes
  // it. The number of visible items goes along only when exactly one app is switched. The promise
  // is returned so that a dialog can run this and handle its rejection.
  const switchApps = (some: string[], isOn: boolean, mayEndCore = false) =>
    change.mutateAsync({ ids: some, isOn, mayEndCore, items: some.length === 1 ? shownItems(some[0]) : undefined })
  const askIf = (some: string[], confirmation: AppChangeConfirmation) => some.length > 0 && setQuestion(confirmation)

  const on = ids.filter((id) => enabled.has(id))
  const off = ids.filter((id) => !enabled.has(id))
  // The apps of a list that may be switched off in bulk. With chat and tasks on and chat as core,
  // only tasks remains.
  const ending = (some: string[]) => some.filter((id) => enabled.has(id) && !core.has(id))
  const unseen = invisibleApps(catalogue, state).filter((id) => !core.has(id))
  // Only switching off a core app asks first, and the confirmed call is the one that passes
  // mayEndCore. Everything else switches at once, with the rejection swallowed because nothing
  // awaits it here.
  const toggle = (id: string, isOn: boolean) => {
    if (core.has(id) && !isOn) setQuestion(ask.core(id, () => switchApps([id], false, true)))
    else void switchApps([id], isOn).catch(() => {})
  }
  const choosePreset = async (preset: (typeof presets)[number]) => {
    const { name } = presetWords(preset, t)
    // Compares the apps of the preset with what is on now. If both lists come back empty, the
    // workspace already fits and only the preset itself has to be recorded.
    const { enable, disable } = presetChanges(appsOfPreset(preset, ids), ids, enabled, core)
    if (enable.length + disable.length > 0) {
      // Nothing is applied until the dialog calls this. It closes over the same two lists that the
      // question names, so what is confirmed is what is sent.
      const run = () => applyPreset.mutateAsync({ key: preset.preset_key, enable, disable })
      return setQuestion(ask.preset(name, enable, disable, run))
    }
    // Awaited before the toast, so that success is reported only once the preset has been stored.
    await savePreset(preset.preset_key)
    showToast({ title: t('apps.presetRecorded', 'Preset "{{name}}" recorded (no app changes needed)', { name }) })
  }
  const show = (id: string, isShown: boolean) => {
    // Takes the item's former entry out of a copy, so that the next line can either leave it out
    // or add it anew without touching the old state.
    const { [id]: _before, ...others } = pending
    // A choice equal to the stored state is dropped instead of kept. Hiding a visible item gives
    // an entry with false; showing it again removes the entry, and with no others left the save
    // bar sees no change.
    setPending(isShown === !hidden.includes(id) ? others : { ...others, [id]: isShown })
  }
  // Only the differing items are sent, and the backend field enabled carries the same meaning as
  // isShown.
  const changes = Object.entries(pending).map(([nav_item_id, isShown]) => ({ nav_item_id, enabled: isShown }))
  // The disabled fieldset locks the native controls inside it for operators without the right to
  // change workspaces. Pending choices are cleared only after a successful save, so a failed one
  // can be tried again without choosing anew.
  return (
    <div className="mx-auto max-w-read px-4 py-4 md:px-6">
      <div className="mb-4 flex flex-wrap items-center gap-3">
        <div className="w-56">
          <SearchField
            size="sm"
            label={t('apps.search', 'Search apps and menu items')}
            value={search}
            onChange={setSearch}
          />
        </div>
        <Button
          size="sm"
          variant={isHiddenOnly ? 'soft' : 'ghost'}
          icon={EyeOff}
          aria-pressed={isHiddenOnly}
          onClick={() => setHiddenOnly(!isHiddenOnly)}
        >
          {t('apps.hiddenOnly', 'Only hidden')}
        </Button>
        <span className="flex-1" />
        {mayChange && (
          <>
            <DropdownMenu
              trigger={
                <Button size="sm" icon={LayoutTemplate}>
                  {applied ? presetWords(applied, t).name : t('apps.presets', 'Presets')}
                </Button>
              }
              entries={presets.map((preset) => {
                const { name, description } = presetWords(preset, t)
                return { label: name, text: description, onSelect: () => void choosePreset(preset) }
              })}
            />
            <SeveralMenu
              all={off}
              ending={ending(ids)}
              kept={on.filter((id) => core.has(id))}
              unseen={unseen}
              ask={ask}
              onAsk={setQuestion}
              onSwitch={switchApps}
            />
          </>
        )}
      </div>
      {filterAppTree(tree, search, isHiddenOnly, state).map((section) => (
        <AppSectionRows
          key={section.id}
          section={section}
          isSearched={search.trim() !== '' || isHiddenOnly}
          state={{ ...state, core, offSince, isBusy: change.isPending, mayChange, onToggle: toggle, onShow: show }}
          onDisable={() => {
            // The ids come from the section as filtered, not from the full catalogue section, so
            // the question and the change cover the same apps the section holds on screen, minus
            // core apps and those already off. An empty list opens no dialog.
            const some = ending(section.apps.map(({ id }) => id))
            askIf(
              some,
              ask.disableSection(section.title, some, () => switchApps(some, false)),
            )
          }}
        />
      ))}
      <fieldset disabled={!mayChange} className="min-w-0">
        <AppDiscovery workspaceId={workspaceId} isBusy={change.isPending} />
        <PrintFeatures workspaceId={workspaceId} />
      </fieldset>
      <SaveBar
        isChanged={changes.length > 0}
        loading={saveItems.isPending}
        onDiscard={() => setPending({})}
        onSave={() => saveItems.mutate(changes, { onSuccess: () => setPending({}) })}
      />
      {question && <AppChangeDialog change={question} onClose={() => setQuestion(undefined)} />}
    </div>
  )
}
