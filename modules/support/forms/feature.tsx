/*
 * Registers the forms with the app: two screens, a navigation entry, parts for places in other
 * features, help and live tables. Screens, parts and help are functions around a dynamic import,
 * so their code loads when one is called. Under live, tables are tied to list names; contact-forms
 * is also the first part of the query keys in formsData, and submissions name it too because the
 * list of forms carries their counts.
 */
import { ClipboardList } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/forms', screen: () => import('./FormsScreen').then((file) => file.FormsScreen) },
    {
      path: '/customers/forms/:id',
      screen: () => import('./builder/ContactFormBuilder').then((file) => file.ContactFormBuilder),
      hasOwnFrame: true,
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:service', 'Service'),
      order: 205,
      href: '/customers/forms',
      icon: ClipboardList,
      label: text('nav:forms', 'Forms'),
      keywords: text('places:forms', 'contact form survey questionnaire'),
      appId: 'forms',
      permission: 'support',
    },
  ],
  parts: [
    {
      place: 'timeline form',
      order: 10,
      appId: 'forms',
      permission: 'support',
      part: () => import('./ReplyToSubmission').then((file) => file.ReplyToSubmission),
    },
    {
      place: 'deal panel',
      order: 65,
      appId: 'forms',
      permission: 'crm',
      // The same module serves deals and contacts with a component for each; both need crm, not
      // support.
      part: () => import('./intake/JobRequests').then((file) => file.DealJobRequests),
    },
    {
      place: 'contact panel',
      order: 65,
      appId: 'forms',
      permission: 'crm',
      part: () => import('./intake/JobRequests').then((file) => file.ContactJobRequests),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'intake_links', lists: ['intake-links'] },
    { table: 'hub_contact_forms', lists: ['contact-forms'] },
    { table: 'hub_form_submissions', lists: ['contact-forms', 'form-submissions'] },
  ],
})
