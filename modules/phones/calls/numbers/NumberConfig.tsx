/*
 * Shows the settings of one phone number in three tabs: setup with owner and removal, calls, and
 * AI. `NumberConfig` holds the open tab and works out whether an external number still lacks
 * verification, which decides the first tab and what the voice agent switch does. `CallPart` and
 * `AiPart` write a changed field by itself, mostly through `useNumberChange`, so there is no
 * common save button.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AgentLog } from './AgentLog'
import { NumberOwner } from './NumberOwner'
import { NumberRoute } from './NumberRoute'
import { NumberSetup } from './NumberSetup'
import {
  longestGreeting,
  type ManagedNumber,
  useKnowledgeFolders,
  useNumberChange,
  useNumberSettings,
  useRecords,
} from './numbersData'
import { ReceptionistTest } from './ReceptionistTest'
import { RemoveNumber } from './RemoveNumber'
import { TextTest } from './TextTest'
import { useAiSwitch } from './useAiSwitch'

/**
 * The order here is that of the tabs. `as const` keeps the values literal, so that `Part` can be
 * derived from them and `names` must have an entry for each.
 */
const parts = ['setup', 'calls', 'ai'] as const
type Part = (typeof parts)[number]

/** All that administrators decide about a number. Each choice counts at once, unless a call is under way there. */
export function NumberConfig({ number, onRemoved }: { number: ManagedNumber; onRemoved: () => void }) {
  const { t } = useTranslation('phone')
  // Only an external number can be unproven: for other providers `verification_status` plays no
  // role. An external one without any status counts as unproven too.
  const isUnproven = number.provider === 'external' && number.verification_status !== 'verified'
  // The starting tab is chosen once, at the first render, so a number that gets verified meanwhile
  // does not move anybody to another tab. `NumberPart` sets the number's id as key, which makes
  // another number start afresh.
  const [part, setPart] = useState<Part>(isUnproven ? 'setup' : 'calls')
  const names: Record<Part, string> = {
    setup: t('phoneConfig.setup', 'Set up'),
    calls: t('phoneConfig.calls', 'Calls'),
    ai: t('phoneConfig.ai', 'AI'),
  }
  return (
    <div className="grid gap-5 p-4">
      <Tabs
        variant="segmented"
        label={t('phoneConfig.parts', 'Parts of the number')}
        tabs={parts.map((value) => ({ value, label: names[value] }))}
        value={part}
        onChange={setPart}
      />
      {part === 'setup' && (
        <>
          <NumberSetup number={number} />
          <NumberOwner number={number} />
          <RemoveNumber number={number} onRemoved={onRemoved} />
        </>
      )}
      {part === 'calls' && <CallPart number={number} />}
      {part === 'ai' && <AiPart number={number} onProve={isUnproven ? () => setPart('setup') : undefined} />}
    </div>
  )
}

function CallPart({ number }: { number: ManagedNumber }) {
  const { t, i18n } = useTranslation('calls')
  // The settings may not be there yet, so the texts below fall back to empty and the switch for
  // missed calls to off. The message of that SMS can be edited only while the switch is on.
  const settings = useNumberSettings(number.id)
  // While this is undefined the recording switch is left out, rather than shown as off.
  const records = useRecords(number.phone_number)
  // The switches use `change`, which has a title for failures. The text fields use `write`, which
  // has none, as its outcome goes through `saveOutcome` to the field.
  const change = useNumberChange(t('phone:phoneConfig.updateFailed', 'Failed to update'))
  const write = useNumberChange()
  const { id, country_code, friendly_name, greeting } = number
  // Gives the country's name in the user's language: `GB` becomes "United Kingdom" in English.
  // `of` throws on an empty code, which is why the property below tests the code first.
  const countries = new Intl.DisplayNames(i18n.language, { type: 'region' })
  // Builds the save handler of one text field. The name becomes the key of the change, so only
  // that field is sent: "  Hello " typed as greeting gives `{ id, greeting: 'Hello' }`, and blank
  // text gives null.
  const words = (name: 'greeting' | 'voicemail_message' | 'sms_reply_message' | 'friendly_name') => ({
    // `mutateAsync` is needed here because it returns a promise to pass on; `mutate` returns
    // nothing.
    onSave: (typed: string) => saveOutcome(write.mutateAsync({ id, [name]: typed.trim() || null })),
  })
  return (
    <>
      <NumberRoute number={number} />
      <PropertyList showsEmpty>
        <Property
          label={t('numbers.name', 'Name')}
          value={friendly_name ?? ''}
          show={(name) => name}
          edit={(field) => <TextField {...field} />}
          {...words('friendly_name')}
        />
        <Property
          label={t('numbers.country', 'Country')}
          value={country_code}
          show={(code) => code && countries.of(code)}
        />
        <Property
          label={t('numbers.greeting', 'Greeting')}
          value={greeting ?? ''}
          show={(text) => text}
          edit={(field) => <Textarea {...field} maxLength={longestGreeting} />}
          {...words('greeting')}
        />
        <Property
          label={t('numbers.voicemail', 'Voicemail')}
          value={settings?.voicemail_message ?? ''}
          show={(text) => text}
          edit={(field) => <Textarea {...field} maxLength={longestGreeting} />}
          {...words('voicemail_message')}
        />
      </PropertyList>
      {records !== undefined && (
        <Switch
          label={t('settings.records', 'Record calls')}
          help={t('settings.recordsHelp', 'Both sides hear it first')}
          value={records}
          onChange={(records_calls) => change.mutate({ id, records_calls })}
        />
      )}
      <Switch
        label={t('numbers.textsBack', 'Send an SMS after missed calls')}
        value={settings?.auto_sms_reply ?? false}
        onChange={(auto_sms_reply) => change.mutate({ id, auto_sms_reply })}
      />
      {settings?.auto_sms_reply && (
        <PropertyList showsEmpty>
          <Property
            label={t('numbers.textBack', 'What it says')}
            value={settings.sms_reply_message ?? ''}
            show={(text) => text}
            edit={(field) => <Textarea {...field} maxLength={480} />}
            {...words('sms_reply_message')}
          />
        </PropertyList>
      )}
    </>
  )
}

/**
 * Stands for "No folder", as an option's value is a string here and not null. On saving, `folder
 * || null` turns it back into null.
 */
const nothing = ''

type AiPartProps = {
  number: ManagedNumber
  /** Only what belongs to the workspace is answered: leads to where that is proven. */
  onProve: (() => void) | undefined
}

/**
 * If `onProve` is given, it takes the place of `switchAi`: the switch then leads to the setup tab
 * and leaves the number as it is. The SMS switch is left out for external numbers, and the SMS
 * test appears only while SMS answers are on.
 */
function AiPart({ number, onProve }: AiPartProps) {
  const { t } = useTranslation('phone')
  // Until the folders have loaded, "No folder" is the only option.
  const { data: folders = [] } = useKnowledgeFolders()
  const change = useNumberChange(t('phoneConfig.updateFailed', 'Failed to update'))
  const { id, kb_collection_id, is_call_enabled, is_sms_enabled, provider } = number
  const { isChanging, switchAi } = useAiSwitch(number)
  return (
    <>
      <Switch
        label={t('phoneConfig.aiAnswers', 'A voice agent answers calls')}
        value={is_call_enabled ?? false}
        disabled={isChanging}
        onChange={onProve ?? switchAi}
      />
      {provider !== 'external' && (
        <Switch
          label={t('texts:answers', 'AI answers SMS')}
          value={is_sms_enabled ?? false}
          onChange={(isOn) => change.mutate({ id, is_sms_enabled: isOn })}
        />
      )}
      <Select
        label={t('setupWizard.knowledge', 'What its answers come from')}
        help={t('setupWizard.knowledgeHelp', 'Pages of this folder that are for everybody')}
        options={[
          { value: nothing, label: t('setupWizard.noKnowledge', 'No folder') },
          ...folders.map((folder) => ({ value: folder.id, label: folder.name })),
        ]}
        value={kb_collection_id ?? nothing}
        onChange={(folder) => change.mutate({ id, kb_collection_id: folder || null })}
      />
      <AgentLog numberId={id} />
      <ReceptionistTest number={number} />
      {is_sms_enabled && <TextTest numberId={id} />}
    </>
  )
}
