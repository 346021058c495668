import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenJob } from './openJobs'

/** Where a job is and how much of it there is. */
export function useJobFacts({ company, department, location, employment_type }: OpenJob): string[] {
  const { t } = useTranslation('jobs')
  const types: Record<string, string> = {
    full_time: t('type.fullTime', 'Full time'),
    part_time: t('type.partTime', 'Part time'),
    temporary: t('type.temporary', 'Temporary'),
    intern: t('type.intern', 'Apprentice or intern'),
    contractor: t('type.contractor', 'Contractor'),
  }
  return [company, department, location, types[employment_type]].flatMap((fact) => (fact ? [fact] : []))
}
