/*
 * Leads through a dialog that collects facts about the business, lets documents be chosen and then
 * shows how they are written. The outer component waits for the company and the profile and builds
 * the first form from them. Steps passes that form to useDocumentWizard, whose result holds the
 * current step, the form, the problems and the run. Each step component receives this one object,
 * reads its values and reports edits through it, so no step keeps form data of its own.
 */
import { FileText } from 'lucide-react'
import { Link } from 'react-router'
import { complianceGroups } from '~/modules/knowledge/services/profile/answers'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { useBrainProfile } from '~/modules/knowledge/services/profile/useBrainProfile'
import { countryOptions } from '~/packages/core/countries'
import { businessDocuments, documentPackages } from '~/packages/core/documents/businessDocuments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { primaryCompany } from '~/shared/companies/companies'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { documentWizardSteps, type DocumentWizardForm, firstForm, jurisdictionPreset } from './form'
import { type DocumentWizardState, useDocumentWizard } from './useDocumentWizard'

type Props = { onClose: () => void }

/** Describes the business in four short steps, and has its first documents written. */
export function DocumentWizard({ onClose }: Props) {
  const { t } = useTranslation('docWizard')
  const { currentWorkspace } = useCurrentWorkspace()
  // Companies and profile load independently, and the first form draws on both. The skeleton
  // therefore stays until neither is loading, and Steps is not mounted with half of the facts.
  const { entities, isLoading } = useWorkspaceEntities()
  const { query, profile } = useBrainProfile()
  if (isLoading || query.isPending) {
    return (
      <Dialog title={t('title', 'Write business documents')} size="lg" onClose={onClose}>
        <Skeleton rows={5} />
      </Dialog>
    )
  }
  // The facts already known are put into the form here, so that the user corrects them instead of
  // typing them again.
  const company = primaryCompany(entities)
  const form = firstForm({ workspaceName: currentWorkspace?.name, company, profile })
  return <Steps first={form} profile={profile} onClose={onClose} />
}

/** Those in which the business is described and the documents are chosen. */
const counted = documentWizardSteps.slice(1, 6)

function Steps({ first, profile, onClose }: Props & { first: DocumentWizardForm; profile: BrainProfile }) {
  const { t } = useTranslation('docWizard')
  // Holds everything that outlives a single step. The step components come and go, so a value kept
  // inside one of them would be lost on the way back.
  const wizard = useDocumentWizard(first, profile, onClose)
  // back is empty where there is no way back, and the footer button is then left out.
  const { step, back, advanceDocumentWizard } = wizard
  // The exclamation mark relies on each step having an entry in documentWizardSteps. A step
  // without one would fail here on reading its label.
  const label = documentWizardSteps.find(({ id }) => id === step)!.label
  // findIndex gives -1 for a step that is not counted, so the number becomes 0 and both the "Step
  // … of …" line and the progress bar disappear. With five counted steps, the one at index 2 is
  // number 3 and fills 3 / 5 = 0.6 of the bar.
  const number = counted.findIndex(({ id }) => id === step) + 1
  // The choice of mode and the counted steps have a button to go on. While the documents are
  // written, and when they are listed, there is nothing to confirm, so the dialog gets no action.
  const isAsking = step === 'mode' || number > 0
  // Only the label differs at the package step; the click calls the same advanceDocumentWizard as
  // everywhere else.
  const next = step === 'package' ? t('write', 'Write documents') : t('next', 'Next')
  // The content is keyed by the step, so React builds it anew at each change instead of carrying
  // elements over from the step before.
  return (
    <Dialog
      title={t(label.key, label.english)}
      text={number > 0 ? t('stepOf', 'Step {{number}} of {{count}}', { number, count: counted.length }) : undefined}
      size="lg"
      onClose={onClose}
      isFilled={number > 1}
      action={isAsking ? { label: next, onClick: advanceDocumentWizard } : undefined}
      footer={
        back && (
          <Button variant="ghost" onClick={back}>
            {t('back', 'Back')}
          </Button>
        )
      }
    >
      <div className="grid gap-4" key={step}>
        {number > 0 && <Progress label={t('progress', 'Progress')} value={number / counted.length} />}
        {step === 'mode' && <ModeStep wizard={wizard} />}
        {step === 'identity' && <IdentityStep wizard={wizard} />}
        {step === 'details' && <DetailsStep wizard={wizard} />}
        {step === 'operations' && <OperationsStep wizard={wizard} />}
        {step === 'compliance' && <ComplianceStep wizard={wizard} />}
        {step === 'package' && <PackageStep wizard={wizard} />}
        {step === 'generating' && <GeneratingStep wizard={wizard} />}
        {step === 'preview' && <PreviewStep wizard={wizard} onClose={onClose} />}
      </div>
    </Dialog>
  )
}

/**
 * The whole wizard is passed down, and each step takes from it what it needs.
 */
type StepProps = { wizard: DocumentWizardState }

/**
 * Choosing an option only sets the mode. The step changes when the dialog's own button is pressed.
 */
function ModeStep({ wizard: { mode, setMode } }: StepProps) {
  const { t } = useTranslation('docWizard')
  return (
    <RadioGroup
      label={t('what', 'What do you want to write?')}
      value={mode}
      onChange={setMode}
      options={[
        {
          value: 'documents',
          label: t('documentsMode', 'Business documents'),
          note: t('documentsModeText', 'A handbook, a privacy notice, terms: as drafts in the wiki'),
        },
        {
          value: 'brain',
          label: t('brainMode', 'What the AI knows about your business'),
          note: t('brainModeText', 'Seven questions, so that it answers and writes as you would'),
        },
      ]}
    />
  )
}

/** The words of a field, and whether it holds the step up. */
function useField({ problems }: DocumentWizardState) {
  // Returns a function whose result is spread into an input. With problems holding 'email',
  // field('email', true) gives required and the wording for an email address; another listed field
  // gets the general wording, and an unlisted one gets no problem. isNeeded merely marks the
  // input: what holds a step up is decided by the wizard's problems, so the two must be kept in
  // line.
  const { t } = useTranslation('docWizard')
  return (field: keyof DocumentWizardForm, isNeeded = false) => ({
    required: isNeeded,
    problem: problems.includes(field)
      ? field === 'email'
        ? t('emailNeeded', 'An email address is needed here')
        : t('needed', 'This field is required')
      : undefined,
  })
}

function IdentityStep({ wizard }: StepProps) {
  const { t, i18n } = useTranslation('docWizard')
  const { form, change } = wizard
  const field = useField(wizard)
  // The country brings its own rules along. The authorities are set from its preset with each
  // choice, but the frameworks only while none are selected, so that a selection made by the user
  // is not overwritten. Spreading false adds no key, which leaves the frameworks untouched in that
  // case. All of it goes into a single change, and a cleared country is stored as empty text.
  const chooseCountry = (isoCountry: string | null) => {
    const preset = jurisdictionPreset(isoCountry ?? '')
    change({
      isoCountry: isoCountry ?? '',
      regulatoryBodies: preset.bodies,
      ...(form.complianceFrameworks.length === 0 && { complianceFrameworks: preset.frameworks }),
    })
  }
  // The form keeps a missing country as empty text while the Combobox expects null, hence the
  // conversion on the way in and in chooseCountry on the way out. The address is the one input
  // here that is not marked as needed.
  return (
    <>
      <TextField
        label={t('companyName', 'Company name')}
        value={form.companyName}
        onChange={(companyName) => change({ companyName })}
        {...field('companyName', true)}
      />
      <TextField
        label={t('businessType', 'What the company does')}
        placeholder={t('businessTypeExample', 'Ceramics')}
        value={form.businessType}
        onChange={(businessType) => change({ businessType })}
        {...field('businessType', true)}
      />
      <Combobox
        label={t('country', 'Country')}
        options={countryOptions(i18n.language)}
        value={form.isoCountry || null}
        onChange={chooseCountry}
        {...field('isoCountry', true)}
      />
      <TextField
        label={t('address', 'Address')}
        value={form.primaryLocation}
        onChange={(primaryLocation) => change({ primaryLocation })}
      />
    </>
  )
}

function DetailsStep({ wizard }: StepProps) {
  const { t } = useTranslation('docWizard')
  // The country chosen in the identity step is read from the same form and given to the phone
  // field.
  const { form, change } = wizard
  const field = useField(wizard)
  // Only the email goes through field. A problem reported for one of the other inputs would not be
  // shown, so an input that becomes required has to be given field as well.
  return (
    <div className="grid items-start gap-4 sm:grid-cols-2">
      <TextField
        type="email"
        label={t('email', 'Email')}
        value={form.email}
        onChange={(email) => change({ email })}
        {...field('email', true)}
      />
      <PhoneField
        countryCode={form.isoCountry}
        label={t('phone', 'Phone')}
        value={form.phone}
        onChange={(phone) => change({ phone })}
      />
      <TextField label={t('website', 'Website')} value={form.website} onChange={(website) => change({ website })} />
      <TextField
        label={t('registrationNumber', 'Registration number')}
        value={form.registrationNumber}
        onChange={(registrationNumber) => change({ registrationNumber })}
      />
      <TextField
        label={t('taxNumber', 'Tax number')}
        value={form.taxNumber}
        onChange={(taxNumber) => change({ taxNumber })}
      />
    </div>
  )
}

function OperationsStep({ wizard }: StepProps) {
  const { t } = useTranslation('docWizard')
  // Each input hands change an object with its own key alone and leaves the rest of the form out.
  const { form, change } = wizard
  const field = useField(wizard)
  // The two descriptions are marked as needed and can show a problem; the list of markets can stay
  // empty.
  return (
    <>
      <TextField
        label={t('serviceModel', 'What you offer')}
        placeholder={t('serviceModelExample', 'Tableware, repairs and courses')}
        value={form.serviceModel}
        onChange={(serviceModel) => change({ serviceModel })}
        {...field('serviceModel', true)}
      />
      <TextField
        label={t('customerType', 'Who buys from you')}
        placeholder={t('customerTypeExample', 'Restaurants and private customers')}
        value={form.customerType}
        onChange={(customerType) => change({ customerType })}
        {...field('customerType', true)}
      />
      <TagInput
        label={t('marketsServed', 'Countries or regions that you serve')}
        value={form.marketsServed}
        onChange={(marketsServed) => change({ marketsServed })}
      />
    </>
  )
}

function ComplianceStep({ wizard: { form, change } }: StepProps) {
  const { t } = useTranslation('docWizard')
  // Flattens the groups into one list and repeats the translated group name on each option, so
  // that the select can still tell them apart: groups of three and two frameworks become five
  // options.
  const frameworks = complianceGroups.flatMap((group) =>
    group.frameworks.map(([value, label]) => ({ value, label, group: t(group.name.key, group.name.english) })),
  )
  // Frameworks and authorities may already be filled in here from the country's preset. None of
  // these inputs is marked as needed or shows a problem.
  return (
    <>
      <MultiSelect
        label={t('complianceFrameworks', 'Rules that you follow')}
        options={frameworks}
        value={form.complianceFrameworks}
        onChange={(complianceFrameworks) => change({ complianceFrameworks })}
      />
      <TagInput
        label={t('regulatoryBodies', 'Authorities that supervise you')}
        value={form.regulatoryBodies}
        onChange={(regulatoryBodies) => change({ regulatoryBodies })}
      />
      <TagInput
        label={t('certifications', 'Certificates')}
        value={form.certifications}
        onChange={(certifications) => change({ certifications })}
      />
      <Checkbox
        label={t('processesPayments', 'Customers pay us by card')}
        value={form.processesPayments}
        onChange={(processesPayments) => change({ processesPayments })}
      />
    </>
  )
}

function PackageStep({ wizard }: StepProps) {
  const { t } = useTranslation('docWizard')
  // The boxes are ticked by the list of chosen templates and not by the package, so single
  // documents can be added or removed whatever package is selected.
  const { packageId, choosePackage, selectedDocumentTemplates: chosen, setTemplates } = wizard
  // setTemplates receives the complete new list each time, never a single id. With a and b chosen,
  // ticking c passes a, b, c, and unticking a after that passes b, c. Names typed by the user are
  // kept in a list of their own, apart from these ids.
  return (
    <>
      <RadioGroup
        label={t('package', 'Package')}
        value={packageId}
        onChange={choosePackage}
        options={documentPackages.map(({ id, name, holds }) => ({
          value: id,
          label: t(name.key, name.english),
          note: t(holds.key, holds.english),
        }))}
      />
      <fieldset className="border-t pt-4">
        <legend className="sr-only">{t('which', 'Documents')}</legend>
        <ul className="grid gap-3 sm:grid-cols-2">
          {businessDocuments.map(({ id, name, holds }) => (
            <li key={id}>
              <Checkbox
                label={t(name.key, name.english)}
                help={t(holds.key, holds.english)}
                value={chosen.includes(id)}
                onChange={(isOn) => setTemplates(isOn ? [...chosen, id] : chosen.filter((one) => one !== id))}
              />
            </li>
          ))}
        </ul>
      </fieldset>
      <TagInput
        label={t('customDocuments', 'Documents of your own')}
        help={t('customDocumentsHelp', 'Type a name and press Enter')}
        placeholder={t('customDocumentsExample', 'Kiln checklist')}
        value={wizard.customDocuments}
        onChange={wizard.setCustomDocuments}
      />
    </>
  )
}

/**
 * The run may not exist yet when this is first drawn; the progress is then undefined rather than
 * 0.
 */
function GeneratingStep({ wizard: { run } }: StepProps) {
  const { t } = useTranslation('docWizard')
  // An output element is a live region, so screen readers announce what changes in it without the
  // focus moving there.
  return (
    <output className="grid gap-3 py-6 text-sm text-muted-foreground">
      <Progress label={t('writing', 'Writing the documents')} value={run?.progress} />
      {t('writingText', 'You can close this. The drafts arrive in the wiki.')}
    </output>
  )
}

/**
 * Lists the pages of the finished run, each as a link into the wiki. Following a link also calls
 * onClose, because otherwise the dialog could stay open over the page it leads to.
 */
function PreviewStep({ wizard: { run }, onClose }: StepProps & Props) {
  const { t } = useTranslation('docWizard')
  // isPlain tells drafts filled from templates apart from those written by AI, and only the
  // sentence above the list depends on it. Without a run, the list is simply empty.
  return (
    <>
      <p className="text-sm text-muted-foreground">
        {run?.isPlain
          ? t('fromTemplates', 'Drafts from templates. AI, which could write them for you, is not available here yet.')
          : t('drafts', 'These are drafts. Read them before others do.')}
      </p>
      <ul className="divide-y rounded-lg border">
        {run?.pages.map(({ id, title }) => (
          <li key={id}>
            <Link
              to={`/knowledge/${id}`}
              onClick={onClose}
              className="flex items-center gap-2.5 px-4 py-2.5 text-sm font-medium hover:bg-hover"
            >
              <FileText size={16} aria-hidden className="text-subtle-foreground" />
              {title}
            </Link>
          </li>
        ))}
      </ul>
    </>
  )
}
