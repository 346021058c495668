/*
 * Describes the calls area to the shared `feature` helper: its pages, an administrators' area, a
 * navigation entry, an action, parts for other places, and the lists tied to database tables.
 * Screens, count, action and parts are given as functions around a dynamic import, so a module is
 * loaded when its function is called and not together with this description.
 */
import { Phone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/calls', screen: () => import('./CallsScreen').then((file) => file.CallsScreen) },
    {
      path: '/customers/calls/numbers',
      screen: () => import('./numbers/NumbersScreen').then((file) => file.NumbersScreen),
    },
  ],
  areas: [
    {
      href: '/customers/calls/numbers',
      label: text('nav:phoneNumbers', 'Phone numbers'),
      appId: 'phone',
      permission: 'crm',
      minRole: 'admin',
    },
  ],
  navigation: [
    {
      section: 'customers',
      order: 56,
      href: '/customers/calls',
      icon: Phone,
      label: text('nav:calls', 'Calls'),
      keywords: text('places:calls', 'phone telephone dialler callbacks voicemail'),
      appId: 'phone',
      permission: 'crm',
      count: () => import('./CallbackCount').then((file) => file.CallbackCount),
    },
  ],
  actions: [
    {
      label: text('nav:openPhone', 'Call somebody'),
      icon: Phone,
      // The promise yields `openPhone` itself and does not call it, so whoever runs the action
      // still has to.
      run: () => import('~/modules/phones/services/calls/askedCall').then((file) => file.openPhone),
      appId: 'phone',
      permission: 'crm',
    },
  ],
  parts: [
    {
      place: 'phone number',
      order: 10,
      part: () => import('./numbers/NumberPart').then((file) => file.NumberPart),
      minRole: 'admin',
    },
    {
      place: 'voice agents',
      order: 10,
      part: () => import('./agents/VoiceAgentManager').then((file) => file.VoiceAgentManager),
      minRole: 'admin',
    },
    {
      place: 'listener',
      order: 75,
      appId: 'phone',
      // This part names the `phone` app but no minimum role, whereas the two before it ask for an
      // administrator and name no app.
      part: () => import('./softphone/SoftphoneHost').then((file) => file.SoftphoneHost),
    },
  ],
  live: [
    { table: 'hub_communication_logs', lists: ['calls-list', 'call-counts', 'crm-activities', 'dial-queue'] },
    { table: 'user_phone_numbers', lists: ['user-assigned-phones', 'call-phone-numbers'] },
    { table: 'phone_numbers', lists: ['managed-numbers'] },
    { table: 'phone_ring_groups', lists: ['ring-groups'] },
    { table: 'workspace_voice_agents', lists: ['voice-agents-page'] },
    { table: 'telecom_registrations', lists: ['a2p-status'] },
    { table: 'telecom_addresses', lists: ['business-addresses'] },
    { table: 'dial_queues', lists: ['dial-queue'], isPersonal: true },
  ],
})
