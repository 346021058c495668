/*
 * Checks that a report survives being split into parts, edited and written again, with its own
 * headings first and an extra one kept last.
 */
import { expect, it } from 'vitest'
import { partsOfReport, reportHeadings, type Report, writeReport } from './sessionReports'

const report: Report = {
  report_id: 'one',
  report_type: 'soap',
  generated_at: '2026-12-06T07:00:00Z',
  content: '## Subjective\nأشكو من بقعة حمراء.\n\n## Extra\nTwo\nlines',
}

it('keeps each part of a report in its place when somebody corrects it', () => {
  const order = reportHeadings(report)
  expect(order).toEqual(['Subjective', 'Objective', 'Assessment', 'Plan', 'Extra'])
  // The blank Objective should drop out, and the line in Plan that looks like a heading should
  // lose one sign instead of becoming a part.
  const edited = { ...Object.fromEntries(partsOfReport(report.content)), Plan: 'Cream\n## twice a day', Objective: ' ' }
  expect(partsOfReport(writeReport(order, edited))).toEqual([
    ['Subjective', 'أشكو من بقعة حمراء.'],
    ['Plan', 'Cream\n# twice a day'],
    ['Extra', 'Two\nlines'],
  ])
})
