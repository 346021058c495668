import { queryOptions } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

export type OpenJob = {
  id: string
  title: string
  /** Who employs, where that is not the company whose page it is. */
  company: string | null
  department: string | null
  location: string | null
  employment_type: string
  experience_level: string | null
  ad_content: string | null
  requirements: string | null
  benefits: string | null
  salary_min: number | null
  salary_max: number | null
  salary_currency: string
  salary_frequency: string
}
export type JobsPage = {
  workspace: WorkspaceSigns & { name: string }
  intro: string | null
  jobs: OpenJob[]
}

const call = <Answer>(workspace: string, body: object) =>
  callAsVisitor<Answer>(`/functions/v1/careers?workspace=${encodeURIComponent(workspace)}`, body)

export const jobsPageQuery = (workspace: string) =>
  queryOptions({
    queryKey: ['careers', workspace],
    queryFn: () => call<JobsPage>(workspace, { action: 'view' }),
    retry: false,
  })

export type Application = {
  id: string
  job: string
  first_name: string
  last_name: string
  email: string
  phone: string
  cover_letter: string
  cv: { type: string; data: string } | null
}
export const apply = (workspace: string, application: Application) =>
  call(workspace, { action: 'apply', ...application })
