/*
 * Draws the terms of an offer as a grid of fields. It keeps no state of its own: plain fields are
 * bound straight to the form in the offer object, while job, candidate and currency go through
 * that object's own functions, because choosing one of them changes more than one value. The
 * letter is written from the same object, so a change here reaches it at once.
 */
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { employmentTypes, payFrequencies } from '~/shared/people/employee'
import { candidateName } from '~/modules/people/recruitment/recruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Combobox } from '~/shared/ui/Combobox'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { Known, WrittenOffer } from './useOfferForm'

/**
 * The keys are the values that offer_type can take in the list. Each text pairs a translation key
 * with its English wording and is translated only when drawn, so the table can stand outside the
 * component.
 */
const offerTypes = {
  employment: text('recruitment:offer.employment', 'Employment'),
  promotion: text('recruitment:offer.promotion', 'A promotion'),
  internship: text('recruitment:offer.internship', 'An internship'),
  freelance: text('recruitment:offer.freelance', 'Freelance work'),
}

/** Who is offered what. */
export function OfferFields({ known, offer }: { known: Known; offer: WrittenOffer }) {
  const { t } = useTranslation('recruitment')
  // The two boxes show job?.id and candidate?.id, not the ids that were picked, so an id without a
  // match in the known lists shows as no choice. Name and email remain ordinary fields, which can
  // be filled in without picking a candidate.
  const { form, job, candidate, pickJob, pickCandidate, changeCurrency } = offer
  const { values, field } = form
  // The calls of useTextOptions stand inside the markup and must run in the same order on every
  // render, so none of them may move behind a condition. A direct child that holds a textarea
  // spans both columns, and the wrapper of CompanyChoice disappears when that draws nothing.
  return (
    <section
      aria-label={t('offer.terms', 'Terms')}
      className="grid gap-4 pt-2 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2"
    >
      <div className="empty:hidden sm:col-span-2">
        <CompanyChoice />
      </div>
      <Select {...field('offer_type')} label={t('offer.type', 'Offer of')} options={useTextOptions(offerTypes)} />
      <Combobox
        label={t('offer.job', 'Job ad')}
        value={job?.id ?? null}
        onChange={pickJob}
        options={known.jobs.map(({ id, title }) => ({ value: id, label: title }))}
      />
      <Combobox
        label={t('offer.candidate', 'Candidate')}
        value={candidate?.id ?? null}
        onChange={pickCandidate}
        options={known.candidates.map((one) => ({ value: one.id, label: candidateName(one) }))}
      />
      <TextField {...field('candidate_name')} label={t('offer.name', 'Name')} />
      <TextField {...field('candidate_email')} type="email" label={t('candidate.email', 'Email')} />
      <TextField {...field('position')} label={t('offer.position', 'Position')} />
      <TextField {...field('department')} label={t('job.department', 'Department')} />
      <MoneyField
        {...field('salary')}
        min={0}
        label={t('staff:pay.amount', 'Pay before tax')}
        currency={values.currency}
        currencies={currenciesWith(values.currency)}
        onCurrencyChange={changeCurrency}
      />
      <Select
        {...field('salary_frequency')}
        label={t('staff:pay.frequency', 'For')}
        options={useTextOptions(payFrequencies)}
      />
      <Select
        {...field('employment_type')}
        label={t('staff:typeLabel', 'Kind of work')}
        options={useTextOptions(employmentTypes)}
      />
      <DatePicker {...field('start_date')} label={t('rehire.start', 'First day')} />
      <DatePicker {...field('response_deadline')} label={t('offer.deadline', 'Valid until')} />
      <TextField {...field('manager_name')} label={t('offer.manager', 'Reports to')} />
      <Textarea {...field('additional_benefits')} rows={2} label={t('job.benefits', 'Benefits')} />
      <Textarea {...field('custom_notes')} rows={2} label={t('offer.notes', 'What else it should say')} />
    </section>
  )
}
