import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/customers/welcome',
      hasOwnFrame: true,
      screen: () => import('./WelcomeScreen').then((file) => file.WelcomeScreen),
    },
  ],
  setup: [
    {
      id: 'selling',
      order: 30,
      title: text('common:home.checklist.steps.selling.title', 'Get ready to sell'),
      description: text(
        'common:home.checklist.steps.selling.description',
        'Your brand, your apps, and where your customers are today',
      ),
      href: '/customers/welcome',
      appId: 'crm',
      minRole: 'admin',
    },
  ],
})
