import type { Translate } from '~/packages/core/translations'

/** By the hour of the day, and by name where there is one. */
export function greeting(t: Translate, hour: number, name: string): string {
  if (hour >= 5 && hour < 12) {
    return name
      ? t('common:home.morningTo', 'Good morning, {{name}}', { name })
      : t('common:home.morning', 'Good morning')
  }
  if (hour >= 12 && hour < 18) {
    return name
      ? t('common:home.afternoonTo', 'Good afternoon, {{name}}', { name })
      : t('common:home.afternoon', 'Good afternoon')
  }
  return name
    ? t('common:home.eveningTo', 'Good evening, {{name}}', { name })
    : t('common:home.evening', 'Good evening')
}
