import type { TFunction } from 'i18next'

/** By the hour of the day, and by name where there is one. */
export function greeting(t: TFunction, hour: number, name: string): string {
  if (hour >= 5 && hour < 12) {
    return name ? t('home.morningTo', 'Good morning, {{name}}', { name }) : t('home.morning', 'Good morning')
  }
  if (hour >= 12 && hour < 18) {
    return name ? t('home.afternoonTo', 'Good afternoon, {{name}}', { name }) : t('home.afternoon', 'Good afternoon')
  }
  return name ? t('home.eveningTo', 'Good evening, {{name}}', { name }) : t('home.evening', 'Good evening')
}
