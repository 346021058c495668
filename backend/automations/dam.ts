import { automationApp } from '~/backend/server/automations/automationApp'

/** The database asks for the approvals, see `guarded_act`. */
export default automationApp({
  name: 'Files',
  icon: 'folder-open',
  order: 70,
  app: 'assets',
  triggers: {
    'file.share': { name: 'Somebody wants to share a file', icon: 'share-2', guards: true },
    'file.download': { name: 'Somebody wants to download a file', icon: 'download', guards: true },
    'file.print': { name: 'Somebody wants to print a file', icon: 'printer', guards: true },
  },
  templates: [
    {
      name: 'Ask before files are shared',
      text: 'Files go to people outside only once somebody has agreed',
      steps: [
        { step_type: 'trigger', action_type: 'dam.file.share', config: {} },
        { step_type: 'action', action_type: 'ask_approval', config: { assign_to: [{ type: 'role', role: 'admin' }] } },
      ],
    },
  ],
})
