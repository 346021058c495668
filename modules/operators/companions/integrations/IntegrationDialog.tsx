/*
 * Edits one integration of the platform or adds a new one. All fields live in a single form,
 * filled by formOf and handed whole to saveIntegration. The steps for connecting are kept there as
 * JSON text, which can be typed or generated from a documentation address. Generating and saving
 * are separate mutations: the first only fills the form, the second writes it, refreshes the lists
 * and closes the dialog.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { integrationCategories } from '~/packages/core/connections/categories'
import { callFunction } from '~/packages/db/callFunction'
import { categoryNames } from '~/shared/connections/categoryNames'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { formOf, saveIntegration, type Integration } from './integrationsData'
import { readConfig, writeConfig } from './wizardConfig'

/**
 * Without a row the dialog creates an integration. The listed ones are needed to find a key that
 * is already taken, and are also passed on when saving.
 */
type Props = { row?: Integration; listed: Integration[]; countries: string[]; onClose: () => void }

/** How the platform describes a service, and by which steps people connect it. */
export function IntegrationDialog({ row, listed, countries, onClose }: Props) {
  const { t, i18n } = useTranslation('rollout')
  const queryClient = useQueryClient()
  // The first failing check on the key supplies the message. "google-drive" passes, "Google Drive"
  // fails for its capitals and its space, and an empty key fails because the pattern asks for at
  // least one character. The row being edited is left out by its id, or it would clash with its
  // own key. For the steps, undefined from readConfig is what marks unreadable JSON; any other
  // result passes.
  const form = useForm(formOf(row, countries), ({ key, name, wizard_config_json }) => ({
    name: !name.trim() && t('integrations.nameless', 'Enter a name'),
    key:
      (!/^[a-z0-9_-]+$/.test(key) && t('integrations.keyless', 'Lowercase letters, digits and hyphens only')) ||
      (listed.some((one) => one.key === key && one.id !== row?.id) &&
        t('integrations.taken', 'Another integration has this key')),
    wizard_config_json:
      readConfig(wizard_config_json) === undefined && t('integrations.noJson', 'Invalid JSON in wizard config'),
  }))
  const { docs_url, name, key, is_enabled } = form.values
  const save = useMutation({
    // The id is undefined for a new integration, which is how saveIntegration can tell the two
    // cases apart.
    mutationFn: () => saveIntegration(row?.id, form.values, listed),
    meta: { failureTitle: t('integrations.notSaved', 'The integration could not be saved') },
    // Both lists are invalidated and awaited before closing, so the view behind the dialog has the
    // saved values by then. After a failure none of this runs, and the form keeps its input.
    onSuccess: async () => {
      showToast({ title: t('integrations.saved', 'Integration saved') })
      await Promise.all(
        ['integration-registry', 'omnar-connections'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      )
      onClose()
    },
  })
  // A mutation of its own, so that the button beside the address shows its progress without
  // putting the save button into a loading state.
  const generate = useMutation({
    mutationFn: () =>
      callFunction(
        'generate-wizard-config',
        { docs_url: docs_url.trim(), integration_name: name, integration_key: key },
        'wizard_config',
      ),
    meta: { failureTitle: t('integrations.notWritten', 'Failed to generate config') },
    onSuccess: (config) => {
      // The generated steps replace whatever stood in the JSON field. Nothing is stored yet: the
      // operator can still edit them, and they pass the same JSON check as typed ones when saving.
      form.change({ wizard_config_json: writeConfig(config) })
      showToast({ title: t('integrations.written', 'Config generated from docs') })
    },
  })
  // Remembers only that steps were asked for without an address. The message also requires the
  // field to be blank now, so it vanishes with the first typed character although this stays true.
  // Its problem is spread after the field's own properties and therefore wins over theirs.
  const [lacksDocs, setLacksDocs] = useState(false)
  const write = () => {
    setLacksDocs(!docs_url.trim())
    // Tests the address itself, since the state set just above has its new value only from the
    // next render. An address of mere spaces counts as none.
    if (docs_url.trim()) generate.mutate()
  }
  // The switch for workspaces appears only for a row with is_built; for others, and for a new
  // integration, a line of explanation takes its place. is_enabled still stays among the form's
  // values then and goes along when saving.
  return (
    <Dialog
      size="lg"
      title={
        row ? t('integrations.edit', 'Edit {{name}}', { name: row.name }) : t('integrations.new', 'New Integration')
      }
      onClose={onClose}
      action={{
        label: row ? t('integrations.save', 'Save integration') : t('integrations.create', 'Create integration'),
        loading: save.isPending,
        // Saving starts only once the check has passed.
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('apps.name', 'Name')} {...form.field('name')} />
        <TextField label={t('integrations.key', 'Key')} placeholder="google-drive" {...form.field('key')} />
        <Select
          label={t('apps.category', 'Category')}
          options={integrationCategories.map((value) => ({
            value: String(value),
            label: t(categoryNames[value].key, categoryNames[value].english),
          }))}
          {...form.field('category')}
        />
        <TextField label={t('integrations.icon', 'Icon')} {...form.field('icon')} />
        <TextField label={t('integrations.function', 'Function that connects it')} {...form.field('oauth_function')} />
        <TextField label={t('integrations.service', 'Service')} {...form.field('service_name')} />
        <div className="sm:col-span-2">
          <Textarea label={t('apps.about', 'Purpose')} {...form.field('description')} />
        </div>
        <div className="flex items-start gap-2 sm:col-span-2">
          <TextField
            label={t('integrations.docs', 'Docs URL')}
            type="url"
            placeholder="https://docs.service.example/keys"
            {...form.field('docs_url')}
            {...(lacksDocs && !docs_url.trim() && { problem: t('integrations.noDocs', 'Enter a Docs URL first') })}
          />
          <span className="mt-6.5">
            <Button icon={Sparkles} data-ai loading={generate.isPending} onClick={write}>
              {t('integrations.write', 'Write steps')}
            </Button>
          </span>
        </div>
        <div className="sm:col-span-2 [&_textarea]:font-mono">
          <Textarea
            label={t('integrations.steps', 'Steps, as JSON')}
            rows={8}
            {...form.field('wizard_config_json', 'at once')}
          />
        </div>
        <div className="sm:col-span-2">
          <MultiSelect
            label={t('integrations.countries', 'Countries')}
            placeholder={t('integrations.everywhere', 'Everywhere')}
            options={countryOptions(i18n.language)}
            {...form.field('countries')}
          />
        </div>
        {row?.is_built ? (
          <Checkbox
            label={t('integrations.on', 'Workspaces can connect it')}
            value={is_enabled}
            onChange={(next) => form.change({ is_enabled: next })}
          />
        ) : (
          <p className="text-sm text-muted-foreground">
            {t('integrations.notBuilt', 'This server can’t connect it. It is kept for companion apps.')}
          </p>
        )}
        <Checkbox
          label={t('integrations.default', 'Offered first')}
          value={form.values.is_default}
          onChange={(next) => form.change({ is_default: next })}
        />
      </div>
    </Dialog>
  )
}
