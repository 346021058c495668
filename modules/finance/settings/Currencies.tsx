import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { currenciesQuery } from '~/modules/finance/services/currencies'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Combobox } from '~/shared/ui/Combobox'
import { currenciesWith } from '~/shared/ui/currencies'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { Tag } from '~/shared/ui/Tag'
import { addCurrency, hideCurrency } from './ratesData'

export function Currencies({ canEdit }: { canEdit: boolean }) {
  const { t, i18n } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: currencies = [] } = useQuery(currenciesQuery(workspaceId))
  const names = new Intl.DisplayNames([i18n.language], { type: 'currency' })
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['currencies'] })
  const failureTitle = t('currencies.failed', 'The currencies could not be changed')
  const add = useMutation({
    mutationFn: (code: string) => addCurrency(workspaceId, code),
    meta: { failureTitle },
    onSuccess: refresh,
  })
  const hide = useMutation({ mutationFn: hideCurrency, meta: { failureTitle }, onSuccess: refresh })
  const isHere = (code: string) => currencies.some((one) => one.code === code)
  return (
    <FormSection
      columns={1}
      title={t('currenciesTitle', 'Currencies')}
      text={t(
        'currenciesText',
        'Each entity keeps its books in its own currency. Totals of all entities use the currency of the first one.',
      )}
    >
      <ul className="divide-y rounded-lg border bg-card">
        {currencies.map(({ id, code, is_base_currency }) => (
          <li key={id} className="flex h-10 items-center gap-3 ps-4 pe-2 text-sm">
            <span className="w-10 font-medium">{code}</span>
            <span className="min-w-0 flex-1 truncate text-muted-foreground">{names.of(code)}</span>
            {is_base_currency ? (
              <Tag>{t('currencies.base', 'Books')}</Tag>
            ) : (
              canEdit && (
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('currencies.remove', 'Remove {{currency}}', { currency: code })}
                  onClick={() => hide.mutate(id)}
                />
              )
            )}
          </li>
        ))}
      </ul>
      {canEdit && (
        <div className="w-64">
          <Combobox
            hideLabel
            label={t('currencies.add', 'Add currency')}
            placeholder={t('currencies.add', 'Add currency')}
            options={currenciesWith()
              .filter((code) => !isHere(code))
              .map((code) => ({ value: code, label: `${code} ${names.of(code)}` }))}
            value={null}
            onChange={(code) => code && add.mutate(code)}
          />
        </div>
      )}
    </FormSection>
  )
}
