/*
 * Asks which documents are wanted, for which entity and under which law, has a backend function
 * write them and saves the results as ordinary documents. Everything from the call to the saving
 * is one mutation, so the dialog stays busy until the rows are stored. Types that could not be
 * written are named in the closing toast while the others are kept. If the call or the saving
 * fails as a whole, the dialog stays open with its choices.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { labourRuleJurisdictions } from '~/modules/people/services/labourRuleJurisdictions'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { countryCode } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hrDocumentTypes, type HrDocumentType } from '~/packages/core/people/hrDocuments'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { addressOf, logoAddress } from '~/shared/companies/companies'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useForm } from '~/shared/records/useForm'
import { classes } from '~/shared/ui/classes'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Progress } from '~/shared/ui/Progress'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { withCompany } from './companyValues'
import { documentLabel, documentTypes } from './documentTypes'

/** Has several documents written for a company at once. */
export function QuickDocumentSetup({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('hrSetup')
  const { entities } = useWorkspaceEntities()
  const [chosen] = useHrCompany()
  const { save } = useSetupRows('employment_arrangements')
  // Two kinds are ticked at the start. The list is kept in the order of hrDocumentTypes by toggle,
  // and its length gives the count on the button.
  const [types, setTypes] = useState<HrDocumentType[]>(['employment_contract', 'leave_policy'])
  // The entity chosen elsewhere in HR is offered first. If it is not among the workspace's
  // entities, the first one takes its place, and without entities the form starts with null and
  // asks for a choice.
  const start = entities.find(({ id }) => id === chosen) ?? entities[0]
  // Only the entity is required. An empty jurisdiction means the law of the company's country, and
  // the prompt may stay empty.
  const form = useForm({ company: start?.id ?? null, jurisdiction: '', prompt: '' }, ({ company }) => ({
    company: !company && t('quick.noCompany', 'Choose the entity they are written for'),
  }))
  const { values, field } = form
  const company = entities.find(({ id }) => id === values.company)
  const nameOf = (type: string) => {
    const { key, english } = documentLabel(type)
    return t(key, english)
  }
  // The steps depend on each other: the texts must be there before rows can be made of them, and
  // the rows must be saved before success is told. An error thrown at any step skips the rest and
  // onSuccess.
  const write = useMutation({
    mutationFn: async () => {
      const logo = logoAddress(company?.logo_url ?? null)
      // These describe the company itself, with its own jurisdiction. The law picked in the form
      // is sent separately, and as undefined when nothing was picked.
      const { entity_name, legal_name, tax_id, jurisdiction, address } = company ?? {}
      const { arrangements, errors, error, isPlain } = await callFunction('generate-arrangement', {
        types,
        prompt: values.prompt.trim() || undefined,
        jurisdiction: values.jurisdiction || undefined,
        language: i18n.language,
        entity: { entity_name, legal_name, tax_id, jurisdiction, address, logo_url: logo },
      })
      // Stops here if the call was refused as a whole, before anything is saved. Single types that
      // failed come in errors instead and do not stop the others.
      if (error) throw refusal(error)
      // The country of the address comes first. With || an empty country also falls back to the
      // jurisdiction, which ?? would not do.
      const home = company && countryCode(addressOf(company).country || (company.jurisdiction ?? ''))
      // Tells documents for different countries apart in the list: with the code SG a name ends in
      // " (SG)". Without a code nothing is added.
      const place = home ? ` (${home})` : ''
      // All rows go in one call, each with a new id, so writing the same types again adds
      // documents and does not replace earlier ones. The company's values are put into each text
      // before it is stored. Waiting for mutateAsync lets a failed save fail the whole mutation.
      await save.mutateAsync(
        arrangements.map(({ type, content }) => ({
          id: crypto.randomUUID(),
          name: `${nameOf(type)}${place}`,
          document_type: type,
          entity_id: company?.id ?? null,
          content: withCompany(content, company, logo),
        })),
      )
      return { count: arrangements.length, failed: errors.map(({ type }) => nameOf(type)), isPlain }
    },
    // Given to useMutation and not to mutate, so it still runs if the dialog was closed during the
    // wait.
    onSuccess: ({ count, failed, isPlain }) => {
      const text = isPlain
        ? t('quick.plain', 'AI is not available here yet. These are plain documents from what you entered')
        : undefined
      // Of four types with one failed, count is 3 and the toast names the fourth as an error. The
      // dialog closes even then, as the three are already stored.
      if (failed.length > 0) {
        const title = t('quick.partly', 'Generated {{count}}, but these failed: {{failed}}', {
          count,
          failed: failed.join(comma()),
        })
        showToast({ kind: 'error', title, text })
      } else showToast({ title: t('quick.done', 'Generated {{count}} document(s)', { count }), text })
      onClose()
    },
    meta: { failureTitle: t('quick.failed', 'Failed to generate documents') },
  })
  // Filters the fixed list instead of adding to the old one, which keeps the order and rules out
  // duplicates. Only the toggled type takes isOn; the others stay as they were. Unticking
  // leave_policy at the start thus leaves just employment_contract.
  const toggle = (type: HrDocumentType, isOn: boolean) =>
    setTypes((before) => hrDocumentTypes.filter((one) => (one === type ? isOn : before.includes(one))))
  return (
    <Dialog
      size="lg"
      title={t('quick.open', 'Have documents written')}
      onClose={onClose}
      action={{
        label: t('quick.write', {
          defaultValue_one: 'Write {{count}} document',
          defaultValue_other: 'Write {{count}} documents',
          count: types.length,
        }),
        disabled: types.length === 0,
        loading: write.isPending,
        // The mutation starts only if the form's check passes; otherwise the dialog stays open for
        // the entity to be chosen.
        onClick: () => form.check() && write.mutate(),
      }}
    >
      <fieldset disabled={write.isPending} className="grid min-w-0 gap-5">
        <div className="grid gap-2.5 sm:grid-cols-2">
          {hrDocumentTypes.map((type) => {
            const { label, use, icon: Icon } = documentTypes[type]
            const isOn = types.includes(type)
            // The whole card works as the checkbox. Its label is static, so the label's absolute
            // ::before stretches over the card, which is the nearest positioned box, and a click
            // anywhere on it counts as a click on the label.
            return (
              <div
                key={type}
                className={classes(
                  'relative flex gap-3 rounded-md border p-3',
                  isOn && 'border-primary bg-primary-soft',
                )}
              >
                <span className="min-w-0 flex-1 [&_label]:static [&_label]:before:absolute [&_label]:before:inset-0">
                  <Checkbox
                    label={t(label.key, label.english)}
                    help={t(use.key, use.english)}
                    value={isOn}
                    onChange={(next) => toggle(type, next)}
                  />
                </span>
                <Icon size={16} aria-hidden className="shrink-0 text-muted-foreground" />
              </div>
            )
          })}
        </div>
        <div className="grid gap-4 sm:grid-cols-2">
          <Select
            {...field('company')}
            required
            label={t('company', 'Entity')}
            placeholder={t('quick.pickCompany', 'Select entity')}
            options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
          />
          <Select
            {...field('jurisdiction')}
            label={t('quick.law', 'Law')}
            options={[
              { value: '', label: t('quick.ownLaw', 'Of the company’s country') },
              ...labourRuleJurisdictions(i18n.language),
            ]}
          />
        </div>
        <Textarea
          {...field('prompt')}
          label={t('quick.prompt', 'What should they also say?')}
          placeholder={t('quick.example', 'Everybody may work from home on two days a week')}
        />
      </fieldset>
      {write.isPending && (
        <div className="mt-4">
          <Progress label={t('quick.busy', 'Generating documents with AI…')} />
        </div>
      )}
    </Dialog>
  )
}
