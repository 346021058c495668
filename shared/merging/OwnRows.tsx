import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ProjectTable } from '~/shared/nav/feature'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { type MergeTable, mergeTableProblem, tableOfLines } from './mergeTable'
import { audiencesQuery, findWorkbooks, readContacts, readWorkbook } from './ownTables'

type Props = { onTable: (table: MergeTable, name: string) => void }

/** Rows that are here already: contacts, and the sheets of workbooks. */
export function OwnRows({ onTable }: Props) {
  const { t } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const seesContacts = useModuleAccess().canAccess('crm', 'view')
  const { data: audiences = [] } = useQuery({ ...audiencesQuery(workspaceId), enabled: seesContacts })
  const [people, setPeople] = useState<string>()
  const [workbook, setWorkbook] = useState<Option | null>(null)
  const [sheets, setSheets] = useState<ProjectTable[]>([])
  const [problem, setProblem] = useState<{ ofPeople?: string; ofSheet?: string }>({})
  const everybody = t('merge.everybody', 'All contacts')

  const takeSheet = ({ name, lines }: ProjectTable, of: Option, isOnly: boolean) => {
    const table = tableOfLines(lines)
    const wrong = mergeTableProblem(table)
    setProblem({ ofSheet: wrong })
    if (!wrong) onTable(table, isOnly ? of.label : `${of.label}, ${name}`)
  }
  const readPeople = useMutation({
    mutationFn: (id: string) =>
      readContacts(
        workspaceId,
        audiences.find((one) => one.id === id),
      ),
    onSuccess: (table, id) => {
      const isEmpty = table.rows.length === 0
      setProblem({ ofPeople: isEmpty ? t('merge.nobody', 'There is nobody in this list') : undefined })
      if (!isEmpty) onTable(table, audiences.find((one) => one.id === id)?.name ?? everybody)
    },
    onError: () => setProblem({ ofPeople: t('merge.notRead', 'These rows could not be read. Choose them again.') }),
    meta: { tellsFailure: true },
  })
  const readSheets = useMutation({
    mutationFn: ({ value }: Option) => readWorkbook(value),
    onSuccess: (found, chosen) => {
      setSheets(found)
      const [first] = found
      setProblem({ ofSheet: first ? undefined : t('merge.emptyWorkbook', 'This spreadsheet is empty') })
      if (first && found.length === 1) takeSheet(first, chosen, true)
    },
    onError: () => setProblem({ ofSheet: t('merge.notRead', 'These rows could not be read. Choose them again.') }),
    meta: { tellsFailure: true },
  })
  return (
    <div className="grid gap-4">
      {seesContacts && (
        <Select
          label={t('merge.contacts', 'Contacts')}
          placeholder={t('merge.chooseContacts', 'Choose a list')}
          problem={problem.ofPeople}
          disabled={readPeople.isPending}
          value={people}
          onChange={(id) => {
            setPeople(id)
            readPeople.mutate(id)
          }}
          options={[
            { value: 'everybody', label: everybody },
            ...audiences.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
      )}
      <RecordPicker
        label={t('merge.workbook', 'Spreadsheet')}
        placeholder={t('merge.chooseWorkbook', 'Choose a spreadsheet')}
        problem={sheets.length > 1 ? undefined : problem.ofSheet}
        disabled={readSheets.isPending}
        value={workbook}
        find={(text, signal) => findWorkbooks(workspaceId, text, signal)}
        onChange={(chosen) => {
          setWorkbook(chosen)
          setSheets([])
          if (chosen) readSheets.mutate(chosen)
        }}
      />
      {workbook && sheets.length > 1 && (
        <Select
          label={t('merge.sheet', 'Sheet')}
          placeholder={t('merge.chooseSheet', 'Choose a sheet')}
          problem={problem.ofSheet}
          value={undefined}
          onChange={(at) => {
            const sheet = sheets[Number(at)]
            if (sheet) takeSheet(sheet, workbook, false)
          }}
          options={sheets.map(({ name }, at) => ({ value: String(at), label: name }))}
        />
      )}
    </div>
  )
}
