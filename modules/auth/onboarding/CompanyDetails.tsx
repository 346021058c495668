/*
 * Offers the optional company details in an accordion and shows on its title how many are filled.
 * Values come from the wizard data and go back through change, so details that were found
 * elsewhere appear here and can be corrected.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isWrongEmail } from '~/packages/core/people/isEmail'
import { Accordion } from '~/shared/ui/Accordion'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { Wizard } from './useWizard'

/**
 * isTried says whether the form around was submitted once; until then a wrong email address is not
 * marked.
 */
type Props = Pick<Wizard, 'data' | 'change'> & { isTried: boolean }

/** What letters and invoices say of the company. Filled in by what a website or a document told. */
export function CompanyDetails({ data, change, isTried }: Props) {
  const { t } = useTranslation('onboarding')
  // Each entry holds the key in the wizard data, the label and the autofill hint. As const keeps
  // the keys literal, so data[field] is checked by the compiler. Phone and description need other
  // inputs and stand apart below.
  const fields = [
    ['industry', t('details.industry', 'Industry'), 'off'],
    ['businessEmail', t('details.email', 'Email address'), 'email'],
    ['businessAddress', t('details.address', 'Address'), 'street-address'],
  ] as const
  // Counts the details that are not empty, five at most: with an industry and a phone number it
  // gives 2. A new input has to be added here too, or the mark will not count it.
  const filled = [...fields.map(([field]) => data[field]), data.businessPhone, data.brandDescription].filter(
    Boolean,
  ).length
  // At zero the mark is false and not 0, because React would print the number.
  return (
    <Accordion
      sections={[
        {
          title: t('details.title', 'Company details'),
          mark: filled > 0 && (
            <span className="text-xs font-normal text-subtle-foreground">
              {t('details.filled', {
                count: filled,
                defaultValue_one: '{{count}} filled in',
                defaultValue_other: '{{count}} filled in',
              })}
            </span>
          ),
          content: (
            <div className="grid gap-4 text-foreground">
              {fields.map(([field, label, autoComplete]) => (
                <TextField
                  key={field}
                  label={label}
                  autoComplete={autoComplete}
                  value={data[field]}
                  onChange={(value) => change({ [field]: value })}
                  problem={
                    isTried && field === 'businessEmail' && isWrongEmail(data.businessEmail)
                      ? t('login:emailIncomplete', 'Enter the full address, like name@company.com')
                      : undefined
                  }
                />
              ))}
              <PhoneInput
                label={t('details.phone', 'Phone')}
                autoComplete="tel"
                countryCode={data.country}
                value={data.businessPhone}
                onChange={(businessPhone) => change({ businessPhone })}
              />
              <Textarea
                label={t('details.description', 'What you do')}
                value={data.brandDescription}
                onChange={(brandDescription) => change({ brandDescription })}
              />
            </div>
          ),
        },
      ]}
    />
  )
}
