import { useQuery } from '@tanstack/react-query'
import { Phone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Switch } from '~/shared/ui/Switch'
import { textNumbersQuery, useTextNumberSwitch } from './textsData'

const numbersAddress = '/customers/calls/numbers'

/** At which numbers the AI answers texts. They are set up where the numbers are. */
export function TextNumbers() {
  const { t } = useTranslation('texts')
  const query = useQuery(textNumbersQuery(useWorkspaceId()))
  const mayChange = useModuleAccess().canAccess('members', 'contribute')
  const change = useTextNumberSwitch()
  return (
    <Card
      title={t('numbers', 'Numbers')}
      open={mayChange ? { href: numbersAddress, label: t('openNumbers', 'Open numbers') } : undefined}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('numbersFailed', 'The numbers could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Phone}
            title={t('noNumbers', 'No numbers for SMS yet')}
            text={t(
              'noNumbersText',
              'With a number that you get here, customers can send you SMS, and the AI answers.',
            )}
          />
        }
      >
        {(numbers) => (
          <ul className="divide-y border-t">
            {numbers.map(({ id, phone_number, friendly_name, is_sms_enabled, kb_collection_id }) => (
              <li key={id} className="flex items-center gap-4 px-4 py-2.5 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">
                    {friendly_name || formatPhoneForDisplay(phone_number)}
                  </span>
                  {friendly_name && (
                    <bdi className="tnum block text-xs text-muted-foreground">
                      {formatPhoneForDisplay(phone_number)}
                    </bdi>
                  )}
                  {mayChange && is_sms_enabled && !kb_collection_id && (
                    <TextLink size="xs" to={numbersAddress}>
                      {t('knowsNothing', 'Choose what the AI answers from')}
                    </TextLink>
                  )}
                </span>
                {mayChange ? (
                  <Switch
                    label={t('answers', 'AI answers SMS')}
                    value={is_sms_enabled === true}
                    onChange={(isOn) => change.mutate({ id, isOn })}
                  />
                ) : (
                  <StatusBadge
                    status="open"
                    variant={is_sms_enabled ? 'purple' : 'neutral'}
                    label={is_sms_enabled ? t('answers', 'AI answers SMS') : t('forPeople', 'Your team answers')}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}
