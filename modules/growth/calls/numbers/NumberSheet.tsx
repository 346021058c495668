import { NumberAgent } from '~/modules/growth/calls/agents/NumberAgent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Sheet } from '~/shared/ui/Sheet'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { NumberAnswers } from './NumberAnswers'
import { NumberOwner } from './NumberOwner'
import { longestGreeting, type ManagedNumber, useNumberChange } from './numbersData'

type Props = { number: ManagedNumber; onSetUp: () => void; onClose: () => void }

/** A number beside the list: its name, whose it is, and who answers there. */
export function NumberSheet({ number, onSetUp, onClose }: Props) {
  const { t, i18n } = useTranslation('calls')
  const change = useNumberChange(t('settings.failed', 'The number could not be changed'))
  const { id, phone_number, country_code, friendly_name, greeting } = number
  const countries = new Intl.DisplayNames(i18n.language, { type: 'region' })
  return (
    <Sheet
      title={phone_number}
      isModal={false}
      onClose={onClose}
      footer={<Button onClick={onSetUp}>{t('numbers.setUp', 'Set up and test')}</Button>}
    >
      <div className="grid gap-4 p-4">
        <PropertyList showsEmpty>
          <Property
            label={t('column.name', 'Name')}
            value={friendly_name ?? ''}
            show={(name) => name}
            edit={(field) => <TextField {...field} />}
            onSave={async (name) => {
              await change.mutateAsync({ id, friendly_name: name.trim() || null })
              return 'saved'
            }}
          />
          <Property
            label={t('numbers.country', 'Country')}
            value={country_code}
            show={(code) => code && countries.of(code)}
          />
          <Property
            label={t('numbers.greeting', 'Greeting')}
            value={greeting ?? ''}
            show={(words) => words}
            edit={(field) => <Textarea {...field} maxLength={longestGreeting} />}
            onSave={async (words) => {
              await change.mutateAsync({ id, greeting: words.trim() || null })
              return 'saved'
            }}
          />
        </PropertyList>
        <NumberOwner number={number} />
        <NumberAnswers number={number} />
        <NumberAgent number={number} />
      </div>
    </Sheet>
  )
}
