import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LegalEntity } from '~/shared/companies/companies'
import { companiesQuery } from '~/shared/companies/companiesQuery'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { SaveBar } from '~/shared/ui/SaveBar'
import { CompanyBranding } from './CompanyBranding'
import { CompanyDetails } from './CompanyDetails'
import { CompanyPapers } from './CompanyPapers'
import { CompanyShares } from './CompanyShares'
import { CompanySources } from './CompanySources'
import { RemoveCompany } from './RemoveCompany'
import { useCompanyForm } from './useCompanyForm'

type Props = { company: LegalEntity | null; isFirst: boolean; canEdit: boolean }

export function CompanyEditor({ company, isFirst, canEdit }: Props) {
  const { t } = useTranslation('legal')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const control = useCompanyForm(company, isFirst)
  const { isNew, isChanged, isSaving, isOutdated, tries } = control
  const place = useRef<HTMLFormElement>(null)
  useEffect(() => place.current?.querySelector<HTMLElement>('[aria-invalid]')?.focus(), [tries])
  const takeNewest = async () => {
    const newest = await queryClient.fetchQuery({ ...companiesQuery(workspaceId), staleTime: 0 })
    const found = newest.find(({ id }) => id === company?.id)
    if (found) control.rebase(found)
  }

  return (
    <form ref={place} action={control.save} className="max-w-form">
      {canEdit && <CompanySources control={control} company={company} />}
      <fieldset disabled={!canEdit} className="min-w-0">
        <CompanyDetails control={control} />
        <CompanyShares control={control} />
        <CompanyBranding control={control} />
        <CompanyPapers control={control} />
      </fieldset>
      {isOutdated && (
        <div
          role="alert"
          className="sticky bottom-20 z-sticky mt-4 flex flex-wrap items-center gap-3 rounded-lg border border-destructive bg-popover p-4 text-sm shadow-md"
        >
          <span className="min-w-0 flex-1">
            {t(
              'outdated',
              'Somebody has changed this entity in the meantime. What you typed is still here, and nothing was overwritten.',
            )}
          </span>
          <Button loading={false} onClick={() => takeNewest()}>
            {t('takeNewest', 'Show their changes, keep mine')}
          </Button>
        </div>
      )}
      {isNew && !isChanged && (
        <Button type="submit" variant="primary" loading={isSaving}>
          {t('create', 'Create entity')}
        </Button>
      )}
      <SaveBar isChanged={isChanged} loading={isSaving} onDiscard={() => control.reset()} />
      {company && canEdit && <RemoveCompany company={company} />}
    </form>
  )
}
