import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { writeSavingsReport, type AiSavings, type HumanCost } from './savings'

export async function exportSavingsCsv(cost: HumanCost, savings: AiSavings): Promise<void> {
  const now = new Date()
  // Without the mark at the start, spreadsheet programs take letters such as "å" for two others.
  const file = new Blob(['\uFEFF', writeSavingsReport(cost, savings, now)], { type: 'text/csv;charset=utf-8;' })
  await saveBlobToDevice(file, `ai-savings-report-${now.toISOString().slice(0, 10)}.csv`)
}
