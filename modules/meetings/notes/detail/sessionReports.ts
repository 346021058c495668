export type Report = {
  report_id: string
  /** Each part begins with "## " and its heading, which is English in every language. */
  content: string
  report_type: 'soap' | 'summary' | 'letter'
  generated_at: string
  is_unedited?: boolean
}

const headings: Record<Report['report_type'], string[]> = {
  soap: ['Subjective', 'Objective', 'Assessment', 'Plan'],
  summary: ['What was talked about', 'What was agreed'],
  letter: ['Reason', 'Findings', 'Recommendation'],
}

export const partsOfReport = (content: string): [heading: string, text: string][] =>
  content
    .split(/^## /m)
    .filter((part) => part.trim())
    .map((part) => {
      const [heading = '', ...lines] = part.split('\n')
      return [heading.trim(), lines.join('\n').trim()]
    })

/** Those of its kind, also where nothing stands below them yet, and whatever else it has. */
export function reportHeadings({ report_type, content }: Report): string[] {
  return [...new Set([...headings[report_type], ...partsOfReport(content).map(([heading]) => heading)])]
}

export const writeReport = (order: string[], texts: Record<string, string>): string =>
  order
    .flatMap((heading) => {
      // A line that looks like a heading stays what somebody wrote.
      const text = texts[heading]?.trim().replaceAll(/^## /gm, '# ')
      return text ? [`## ${heading}\n${text}`] : []
    })
    .join('\n\n')
