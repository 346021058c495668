import { queryOptions } from '@tanstack/react-query'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'

export type NoteTemplate = {
  id: string
  slug: string
  name: string
  description: string | null
  industry_vertical: string
  therapy_type: string | null
}

export const noteTemplatesQuery = queryOptions({
  queryKey: ['notetaker-templates'],
  queryFn: async ({ signal }): Promise<NoteTemplate[]> => {
    const { data } = await backendClient
      .from('notetaker_templates')
      .select('id, slug, name, description, industry_vertical, therapy_type')
      .order('sort_order')
      .abortSignal(signal)
      .throwOnError()
    return data
  },
  staleTime: 3_600_000,
})

/** The names of our own templates in the reader's language. */
export const templateTexts: Record<string, { name: Text; description: Text }> = {
  'general-meeting': {
    name: text('notes:template.general', 'General meeting'),
    description: text('notes:template.generalText', 'What was talked about, decided and promised'),
  },
  'project-review': {
    name: text('notes:template.project', 'Project review'),
    description: text('notes:template.projectText', 'Progress, risks and the next milestones'),
  },
  'one-on-one': {
    name: text('notes:template.oneOnOne', 'One-on-one'),
    description: text('notes:template.oneOnOneText', 'How somebody is doing, and what helps them'),
  },
  'sales-call': {
    name: text('notes:template.sales', 'Sales call'),
    description: text('notes:template.salesText', 'Needs, objections, budget and the next step'),
  },
  'job-interview': {
    name: text('notes:template.interview', 'Job interview'),
    description: text('notes:template.interviewText', 'Experience, strengths and open questions'),
  },
  'clinical-session': {
    name: text('notes:template.clinical', 'Clinical session (SOAP)'),
    description: text('notes:template.clinicalText', 'Subjective, objective, assessment, plan'),
  },
  'therapy-session': {
    name: text('notes:template.therapy', 'Therapy session'),
    description: text('notes:template.therapyText', 'Themes, interventions and homework'),
  },
  lecture: {
    name: text('notes:template.lecture', 'Lecture'),
    description: text('notes:template.lectureText', 'Key ideas, examples and what to read'),
  },
}
