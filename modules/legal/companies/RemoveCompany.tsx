import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import type { LegalEntity } from '~/shared/companies/companies'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { deleteCompany, dependenciesQuery } from './companiesData'
import { useDependencyNames } from '~/modules/legal/services/useDependencyNames'

export function RemoveCompany({ company }: { company: LegalEntity }) {
  const { t } = useTranslation('legal')
  const [isAsking, setAsking] = useState(false)
  return (
    <div className="mt-8 border-t pt-6">
      <Button icon={Trash2} onClick={() => setAsking(true)}>
        {t('remove', 'Remove entity')}
      </Button>
      {isAsking && <RemovalDialog company={company} onClose={() => setAsking(false)} />}
    </div>
  )
}

/** Removes only what nothing depends on. As long as nobody knows, it stays. */
function RemovalDialog({ company, onClose }: { company: LegalEntity; onClose: () => void }) {
  const { t } = useTranslation('legal')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { data, isFetching } = useQuery(dependenciesQuery(company.id))
  const nameOf = useDependencyNames()
  const isFree = !isFetching && data?.length === 0
  const remove = useMutation({
    mutationFn: () => deleteCompany(company.id),
    meta: { failureTitle: t('notRemoved', 'The entity could not be removed') },
    onSuccess: async () => {
      await navigate('/ops/entity')
      await queryClient.invalidateQueries({ queryKey: ['equity-entities'] })
    },
  })
  const text = isFetching
    ? t('counting', 'Looking for what depends on it…')
    : !data
      ? t('unknown', 'What depends on this entity is unknown at the moment, so it stays. Try again later.')
      : isFree
        ? t('free', 'Nothing depends on this entity. Its details will be lost.')
        : t('inUse', 'This entity stays, because these depend on it:')
  return (
    <Dialog
      size="sm"
      title={t('removeTitle', 'Remove {{name}}?', { name: company.entity_name })}
      text={text}
      action={
        isFree
          ? { label: t('remove', 'Remove entity'), onClick: () => remove.mutate(), loading: remove.isPending }
          : undefined
      }
      onClose={onClose}
    >
      {!isFetching && data && data.length > 0 && (
        <ul className="divide-y text-sm">
          {data.map(({ relation, row_count }) => (
            <li key={relation} className="flex justify-between py-2">
              <span>{nameOf(relation)}</span>
              <span className="tnum font-medium">{row_count}</span>
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  )
}
