import { UserRoundSearch } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/hr/recruitment',
      screen: () => import('./RecruitmentScreen').then((file) => file.RecruitmentScreen),
    },
    { path: '/hr/recruitment/jobs/:id', screen: () => import('./job/JobScreen').then((file) => file.JobScreen) },
    {
      path: '/hr/recruitment/candidates/:id',
      screen: () => import('./candidate/CandidateScreen').then((file) => file.CandidateScreen),
    },
    { path: '/hr/recruitment/offer', screen: () => import('./offer/OfferScreen').then((file) => file.OfferScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 230,
      href: '/hr/recruitment',
      icon: UserRoundSearch,
      label: text('nav:recruitment', 'Recruitment'),
      keywords: text('places:recruitment', 'hiring jobs candidates applicants interviews careers'),
      description: text('nav:recruitmentHint', 'Open jobs, and the people who apply'),
      appId: 'recruitment',
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  log: {
    job_posting_published: text('recruitment:log.published', 'Job ad published'),
    job_posting_closed: text('recruitment:log.closed', 'Job ad closed'),
    job_posting_updated: text('recruitment:log.updated', 'Job ad changed'),
    job_posting_deleted: text('recruitment:log.deleted', 'Job ad deleted'),
    candidate_applied: text('recruitment:log.applied', 'Candidate applied'),
    candidate_hired: text('recruitment:log.hired', 'Candidate hired'),
    candidate_rejected: text('recruitment:log.rejected', 'Candidate rejected'),
    offer_created: text('recruitment:log.offered', 'Offer written'),
    offer_sent: text('recruitment:log.sent', 'Offer sent'),
    hr_rehire: text('recruitment:log.rehired', 'Former colleague rehired'),
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'job_requisitions', lists: ['job-requisitions'] },
    { table: 'recruitment_pipeline_stages', lists: ['pipeline-stages'] },
    { table: 'pipeline_templates', lists: ['pipeline-templates'] },
    { table: 'candidates', lists: ['candidates', 'candidate', 'background-check-candidates', 'job-requisitions'] },
    { table: 'interview_scorecards', lists: ['candidate'] },
    { table: 'candidate_offers', lists: ['candidate-offers', 'candidate'] },
    { table: 'job_board_settings', lists: ['job-board-settings'] },
  ],
})
