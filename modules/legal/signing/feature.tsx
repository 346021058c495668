import { FileSignature } from 'lucide-react'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/autosign/envelopes', screen: () => import('./EnvelopesScreen').then((file) => file.EnvelopesScreen) },
    {
      path: '/ops/autosign/envelopes/:id',
      screen: () => import('./EnvelopeScreen').then((file) => file.EnvelopeScreen),
    },
    {
      path: '/ops/autosign/envelope-editor',
      hasOwnFrame: true,
      screen: () => import('./editor/EnvelopeEditorScreen').then((file) => file.EnvelopeEditorScreen),
    },
    {
      path: '/ops/autosign/distribute',
      screen: () => import('./distribute/TemplateDistribution').then((file) => file.TemplateDistribution),
    },
    {
      path: '/ops/documents',
      screen: () => import('./AgreementTemplatesScreen').then((file) => file.AgreementTemplatesScreen),
    },
  ],
  log: { envelope_signer_declined: text('esignature:log.declined', 'Document declined') },
  navigation: [
    {
      // Everybody may be asked to sign. What others send is shown by the rules of its rows.
      section: 'operations',
      order: 140,
      href: '/ops/autosign/envelopes',
      activePrefixes: ['/ops/autosign', '/ops/documents'],
      icon: FileSignature,
      label: text('nav:sign', 'Sign'),
      keywords: text('places:sign', 'signature e-signature contracts agreements documents to sign envelopes'),
      description: text('nav:signHint', 'Documents to sign, and how far they are'),
      appId: 'sign',
    },
  ],
  tiles: [
    {
      order: 90,
      label: text('nav:sign', 'Sign'),
      icon: FileSignature,
      tone: 'green',
      href: '/ops/autosign/envelopes',
      appId: 'sign',
      permission: 'esignature',
    },
  ],
  create: [
    {
      order: 110,
      label: text('nav:envelope', 'Envelope'),
      action: text('nav:newEnvelope', 'New Envelope'),
      icon: FileSignature,
      href: '/ops/autosign/envelopes?new',
      dialog: () => import('./NewEnvelopeDialog').then((file) => file.NewEnvelopeDialog),
      appId: 'sign',
      permission: 'esignature',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'home checklist',
      order: 20,
      part: () => import('~/modules/legal/services/signing/MySignings').then((file) => file.HomeSignings),
    },
    {
      place: 'requests',
      order: 10,
      part: () => import('~/modules/legal/services/signing/MySignings').then((file) => file.RequestSignings),
    },
    {
      place: 'listener',
      order: 90,
      appId: 'sign',
      permission: 'esignature',
      part: () => import('./CompletedEnvelopes').then((file) => file.CompletedEnvelopes),
    },
    {
      place: 'contact panel',
      order: 60,
      appId: 'sign',
      permission: 'esignature',
      part: () => import('./LinkedEnvelopes').then((file) => file.ContactEnvelopes),
    },
    {
      place: 'deal panel',
      order: 60,
      appId: 'sign',
      permission: 'esignature',
      part: () => import('./LinkedEnvelopes').then((file) => file.DealEnvelopes),
    },
    {
      place: 'proposal panel',
      order: 10,
      appId: 'sign',
      permission: 'esignature',
      part: () => import('./LinkedEnvelopes').then((file) => file.ProposalEnvelopes),
    },
  ],
  live: [
    { table: 'inkvalor_envelopes', lists: ['envelopes', 'envelope-counts', 'my-signings', 'proposals-signing-status'] },
    { table: 'inkvalor_envelope_signers', lists: ['envelopes', 'my-signings', 'proposals-signing-status'] },
    { table: 'inkvalor_envelope_audit_events', lists: ['envelopes'] },
  ],
  records: [{ kind: 'envelope', label: text('nav:envelope', 'Envelope'), icon: FileSignature, href: envelopeAddress }],
})
