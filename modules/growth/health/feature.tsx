import { HeartPulse, Lightbulb } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/customers/health', screen: () => import('./HealthScreen').then((file) => file.HealthScreen) }],
  navigation: [
    {
      section: 'customers',
      group: text('nav:service', 'Service'),
      order: 210,
      href: '/customers/health',
      icon: HeartPulse,
      label: text('nav:health', 'Customer Health'),
      keywords: text('places:health', 'churn risk customers who leave retention'),
      permission: 'crm',
    },
  ],
  parts: [
    {
      place: 'contact panel',
      order: 5,
      permission: 'crm',
      part: () => import('./ContactHealth').then((file) => file.ContactHealth),
    },
  ],
  live: [
    { table: 'hub_customer_states', lists: ['customer-states'] },
    { table: 'hub_intelligence_actions', lists: ['pending-actions', 'customer-actions', 'crm-activities'] },
  ],
  timeline: {
    next_step_accepted_solve_tickets: {
      icon: Lightbulb,
      tone: 'purple',
      sentence: text('health:taken.tickets', '<b>{{who}}</b> took on the next step: solve their tickets'),
    },
    next_step_accepted_ask_about_payment: {
      icon: Lightbulb,
      tone: 'purple',
      sentence: text('health:taken.payment', '<b>{{who}}</b> took on the next step: ask about the payment'),
    },
    next_step_accepted_make_new_offer: {
      icon: Lightbulb,
      tone: 'purple',
      sentence: text('health:taken.offer', '<b>{{who}}</b> took on the next step: send a new quote'),
    },
    next_step_accepted_call: {
      icon: Lightbulb,
      tone: 'purple',
      sentence: text('health:taken.call', '<b>{{who}}</b> took on the next step: call them'),
    },
    next_step_dismissed_solve_tickets: {
      icon: Lightbulb,
      tone: 'neutral',
      sentence: text('health:dismissed.tickets', '<b>{{who}}</b> dismissed the next step: solve their tickets'),
    },
    next_step_dismissed_ask_about_payment: {
      icon: Lightbulb,
      tone: 'neutral',
      sentence: text('health:dismissed.payment', '<b>{{who}}</b> dismissed the next step: ask about the payment'),
    },
    next_step_dismissed_make_new_offer: {
      icon: Lightbulb,
      tone: 'neutral',
      sentence: text('health:dismissed.offer', '<b>{{who}}</b> dismissed the next step: send a new quote'),
    },
    next_step_dismissed_call: {
      icon: Lightbulb,
      tone: 'neutral',
      sentence: text('health:dismissed.call', '<b>{{who}}</b> dismissed the next step: call them'),
    },
  },
})
