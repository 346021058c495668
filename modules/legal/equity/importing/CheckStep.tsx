import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'
import { defaultConditions } from '~/modules/legal/equity/equity'
import { useEquityRefresh, useRegister } from '~/modules/legal/equity/useEquity'
import type { Choices } from './checkedImport'
import { CheckedRows } from './CheckedRows'
import { ImportedClasses } from './ImportedClasses'
import { importCapTable } from './importingData'
import { MissingHolders } from './MissingHolders'
import type { FileCheck } from './useFileCheck'

type Props = {
  entityId: string
  check: FileCheck
  choices: Choices
  onChoices: (choices: Choices) => void
  onBack: () => void
  onDone: () => void
}

/** What will happen with each row, before anything does. */
export function CheckStep({ entityId, check, choices, onChoices, onBack, onDone }: Props) {
  const { t } = useTranslation('equity')
  const refresh = useEquityRefresh()
  const { company } = useRegister()
  const { checked, isRunning, progress } = check
  const write = useMutation({
    mutationFn: () => {
      // Lists of other systems know no terms: they get those that are usual where the company sits.
      const conditions = defaultConditions(company?.jurisdiction || company?.country)
      const { grants, ...register } = checked!.result
      return importCapTable(entityId, { ...register, grants: grants.map((grant) => ({ ...grant, conditions })) })
    },
    onSuccess: ({ success }) => {
      if (!success) return
      showToast({ title: t('i18n.csvImportComplete', 'CSV import complete!') })
      onDone()
    },
    // Somebody may have changed the register meanwhile.
    onError: () => onChoices(choices),
    onSettled: refresh,
    meta: { failureTitle: t('move.notImported', 'Nothing was imported') },
  })
  const count = checked?.rows.filter(({ outcome }) => outcome === 'new' || outcome === 'changed').length ?? 0
  const isWaiting = checked?.missing.some(({ isNeeded }) => isNeeded)
  const under = write.isPending
    ? { label: t('move.writing', 'The rows are being written') }
    : isRunning
      ? { label: t('move.checking', 'The files are being compared with the register'), value: progress }
      : undefined
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-8">
      {under && (
        <div className="grid max-w-form gap-2 text-sm text-muted-foreground">
          <output>{under.label}</output>
          <Progress {...under} />
        </div>
      )}
      {checked && (
        <>
          <MissingHolders
            people={checked.missing}
            disabled={isRunning || write.isPending}
            onTake={(people) =>
              onChoices({ ...choices, taken: new Set([...choices.taken, ...people.map(({ key }) => key)]) })
            }
          />
          <ImportedClasses
            entityId={entityId}
            classes={checked.classes}
            disabled={isRunning || write.isPending}
            onChange={(key, id) => onChoices({ ...choices, classes: { ...choices.classes, [key]: id } })}
          />
          <CheckedRows rows={checked.rows} />
        </>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <Button disabled={write.isPending} onClick={onBack}>
          {isRunning ? t('move.cancel', 'Cancel') : t('move.toKinds', 'Back')}
        </Button>
        {check.hasFailed && !isRunning && (
          <Button onClick={() => onChoices(choices)}>{t('move.again', 'Check again')}</Button>
        )}
        {checked && (
          <Button
            variant="primary"
            disabled={isRunning || isWaiting || count === 0}
            loading={write.isPending}
            onClick={() => write.mutate()}
          >
            {t('csv.import', {
              defaultValue_one: 'Import {{count}} row',
              defaultValue_other: 'Import {{count}} rows',
              count,
            })}
          </Button>
        )}
        {isWaiting && !isRunning && (
          <p className="text-sm text-muted-foreground">
            {t('move.waiting', 'Shares and grants wait for people who are not holders yet')}
          </p>
        )}
      </div>
    </div>
  )
}
