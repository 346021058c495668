import type { Requisition } from '~/modules/people/recruitment/recruitment'

/** What is edited of a job, with the usual values of a new one. */
export const jobFormOf = (job: Requisition | undefined, currency: string, company: string | null) => ({
  title: job?.title ?? '',
  department: job?.department ?? '',
  location: job?.location ?? '',
  employment_type: job?.employment_type ?? 'full_time',
  experience_level: job?.experience_level ?? '',
  entity_id: job ? job.entity_id : company,
  template_id: job?.template_id ?? null,
  ad_style: job?.ad_style ?? 'professional',
  ad_content: job?.ad_content ?? '',
  requirements: job?.requirements ?? '',
  benefits: job?.benefits ?? '',
  salary_min: job?.salary_min ?? null,
  salary_max: job?.salary_max ?? null,
  salary_currency: job?.salary_currency ?? currency,
  salary_frequency: job?.salary_frequency ?? 'annual',
  referral_bonus: job?.referral_bonus ?? null,
  positions_count: job ? (job.positions_count as number | null) : 1,
})
export type JobForm = ReturnType<typeof jobFormOf>

/** The columns of a written job. At least one person is looked for, and the description is the beginning of the ad. */
export const jobColumns = ({ positions_count, ad_content, ...form }: JobForm) => ({
  ...(Object.fromEntries(
    Object.entries(form).map(([name, value]) => [name, typeof value === 'string' ? value.trim() || null : value]),
  ) as Omit<JobForm, 'positions_count' | 'ad_content'>),
  ad_content: ad_content.trim() || null,
  description: ad_content.trim().slice(0, 500) || null,
  positions_count: Math.max(1, Math.floor(positions_count ?? 1) || 1),
})
