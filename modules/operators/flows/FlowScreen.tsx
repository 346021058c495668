/*
 * Edits the texts of one flow, found by the id in the address, beside a preview of the open
 * screen. Typed texts and the choices of the menu gather in one draft, and the fields, the section
 * list and the preview read that draft, or the stored definition while there is none. Focusing a
 * field sets the state that the preview shows. Saving writes the draft to the flow, while
 * duplicating carries it over to a copy. A system flow offers no saving, so there the copy is the
 * way to keep changes.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, Eye } from 'lucide-react'
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { useNavigate, useParams } from 'react-router'
import { parseFlowDefinition, type FlowDefinition } from '~/modules/auth/services/flows/flowDefinition'
import {
  allPresetsQuery,
  flowName,
  flowsQuery,
  type OnboardingFlow,
} from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Sheet } from '~/shared/ui/Sheet'
import { CopyFieldInput } from './CopyFieldInput'
import { FlowNameDialog } from './FlowNameDialog'
import { FlowPreview } from './FlowPreview'
import { confirmSection, withText, type EditorSection } from './flowSections'
import { SectionChoice, SectionList } from './SectionList'
import { useFlowMenu } from './useFlowMenu'
import { useFlows } from './useFlows'

const listAddress = '/super-admin/onboarding-flows'

/** The words of one flow, beside the screens that show them. */
export function FlowScreen() {
  const { t } = useTranslation('flows')
  const { id } = useParams()
  const query = useQuery(flowsQuery)
  // The flow is looked up in the whole list, so an id that is not in it finds nothing and ends at
  // the empty state below once the list has loaded.
  const flow = query.data?.find((one) => one.id === id)
  // The key mounts a new editor for another flow. Without it the draft and the open section of the
  // previous flow would stay when the id in the address changes.
  if (flow && query.data) return <FlowEditor key={flow.id} flow={flow} flows={query.data} />
  return (
    <Page title={t('nav:onboardingFlows', 'Onboarding Flows')} path={<BackToList href={listAddress} />}>
      <QueryView query={query} errorTitle={t('failed', 'The flows could not be loaded')}>
        {() => <EmptyState title={t('gone', 'This flow no longer exists')} />}
      </QueryView>
    </Page>
  )
}

function FlowEditor({ flow, flows }: { flow: OnboardingFlow; flows: OnboardingFlow[] }) {
  const { t, i18n } = useTranslation('flows')
  const navigate = useNavigate()
  const { data: presets = [] } = useQuery(allPresetsQuery)
  // Presets point to a flow by its key, not by its id.
  const users = presets.filter((preset) => preset.onboarding_flow_key === flow.flow_key)
  const acts = useFlows(flows)
  // Undefined means that nothing differs from what is stored. After a save it is cleared only if
  // it is still the object that was sent, so words typed while the save was running stay in the
  // draft.
  const [draft, setDraft] = useState<FlowDefinition>()
  const [section, setSection] = useState<EditorSection>(() => confirmSection('signup'))
  // The number of the state that the preview shows. It has a meaning only within the open section.
  const [state, setState] = useState(0)
  // One value for both overlays, so the name dialog and the preview sheet cannot be open together.
  const [opened, setOpened] = useState<'name' | 'preview'>()
  // Read from the flow on each render, so newly fetched data shows at once while there is no
  // draft.
  const stored = parseFlowDefinition(flow.definition)
  const definition = draft ?? stored
  // Compares content, because a draft is a new object after each edit. JSON.stringify leaves out
  // undefined values, so typing a first text and emptying it again equals a stored definition
  // without copy.
  const isChanged = draft !== undefined && JSON.stringify(draft) !== JSON.stringify(stored)

  // The state goes back to 0 with the section. State 2 exists on the transition screen, for
  // instance, but the verify screen has fields for state 0 alone.
  const open = (next: EditorSection) => {
    setSection(next)
    setState(0)
  }
  // Copies the definition as it stands, unsaved changes included. A failure becomes undefined, and
  // the function then stops with the draft still in place. On success the draft is cleared
  // synchronously, so LeaveQuestion already has isChanged as false when the navigation begins.
  const duplicate = async () => {
    const key = await acts.duplicate.mutateAsync({ flow, definition }).catch(() => undefined)
    if (!key) return
    // What was typed has gone along, so nothing is lost here.
    flushSync(() => setDraft(undefined))
    // The copy is known by its key here, while the editor's address needs an id. The list screen
    // finds the flow for that key and redirects to it.
    await navigate(`${listAddress}?open=${encodeURIComponent(key)}`)
  }
  // The menu writes to the same draft as the text fields, so its choices of screens and people are
  // saved or discarded together with the words.
  const menu = useFlowMenu({
    flow,
    definition,
    users,
    acts,
    onDefinition: setDraft,
    onRename: () => setOpened('name'),
    onDeleted: () => void navigate(listAddress),
  })
  const names = new Intl.ListFormat(i18n.language).format(users.map((one) => one.display_name ?? one.preset_key))
  // Used in two places, the side column and the sheet. Each place mounts its own copy with its own
  // choice of device, while section and state are shared.
  const preview = <FlowPreview definition={definition} section={section} state={state} />
  // The list and the select take the same props, so both mark the same open section.
  const sections = { definition, openId: section.id, onOpen: open }
  return (
    <Page
      title={flowName(flow, t)}
      scrolls={false}
      ground="sheet"
      path={<BackToList href={listAddress} />}
      beside={
        <span className="text-sm text-muted-foreground">
          {!flow.is_active && `${t('isOff', 'Off')} · `}
          {users.length > 0 ? t('usedBy', 'Used by {{names}}', { names }) : t('unused', 'No preset uses it yet')}
        </span>
      }
      actions={
        <>
          <Button icon={Copy} loading={acts.duplicate.isPending} onClick={duplicate}>
            {t('duplicate', 'Duplicate')}
          </Button>
          <MoreMenu entries={menu} />
        </>
      }
    >
      <div className="flex min-h-0 flex-1 border-t">
        <div className="hidden w-76 shrink-0 overflow-y-auto border-e p-3 xl:block">
          <SectionList {...sections} />
        </div>
        <div className="min-w-0 flex-1 overflow-y-auto px-4 py-5 md:px-6">
          <div className="mb-5 grid gap-3 xl:hidden">
            <SectionChoice {...sections} />
            <span className="lg:hidden">
              <Button icon={Eye} onClick={() => setOpened('preview')}>
                {t('preview', 'Show the screen')}
              </Button>
            </span>
          </div>
          <div className="grid gap-5">
            {section.fields.map((field) => (
              <CopyFieldInput
                key={field.key}
                field={field}
                value={definition.copy?.[field.key] ?? ''}
                onChange={(typed) => setDraft(withText(definition, field.key, typed))}
                onFocus={() => setState(field.state)}
              />
            ))}
          </div>
          {flow.is_system ? (
            <ShippedBar isChanged={isChanged} isBusy={acts.duplicate.isPending} onDiscard={() => setDraft(undefined)} />
          ) : (
            <SaveBar
              isChanged={isChanged}
              loading={acts.save.isPending}
              onDiscard={() => setDraft(undefined)}
              onSave={() =>
                acts.save.mutate(
                  { flow, definition },
                  { onSuccess: () => setDraft((now) => (now === draft ? undefined : now)) },
                )
              }
            />
          )}
        </div>
        <div className="hidden w-110 shrink-0 overflow-y-auto bg-stage py-4 lg:block">{preview}</div>
      </div>
      {opened === 'name' && <FlowNameDialog flow={flow} change={acts.change} onClose={() => setOpened(undefined)} />}
      {opened === 'preview' && (
        <Sheet title={t('preview', 'Show the screen')} onClose={() => setOpened(undefined)}>
          <div className="overflow-x-auto bg-stage py-4">{preview}</div>
        </Sheet>
      )}
    </Page>
  )
}

/** A flow that comes with the platform keeps its words; a copy takes what was typed. */
function ShippedBar({ isChanged, isBusy, onDiscard }: { isChanged: boolean; isBusy: boolean; onDiscard: () => void }) {
  const { t } = useTranslation('flows')
  // LeaveQuestion is rendered with or without changes and is told about them through its props.
  // The bar itself appears with the first change.
  return (
    <>
      <LeaveQuestion isChanged={isChanged} isSaving={isBusy} />
      {isChanged && (
        <output className="sticky bottom-4 mt-4 flex items-center gap-2 rounded-lg bg-popover px-4 py-2 text-sm shadow-md">
          <span className="min-w-0 flex-1">
            {t('shipped', 'This flow comes with the platform. Duplicate it to keep your changes.')}
          </span>
          <Button variant="ghost" onClick={onDiscard}>
            {t('common:discard', 'Discard')}
          </Button>
        </output>
      )}
    </>
  )
}
