import type { MenuCategory } from '~/modules/retail/services/venuesData'
import { weekdayNames, type Weekday } from '~/packages/core/ordering/openingHours'

/** As people count them: from Monday on. */
export const dayOptions: Weekday[] = [...weekdayNames.slice(1), weekdayNames[0]]

/** The form for a category, or for a new one that guests see every day. */
export const categoryForm = (category: MenuCategory | undefined) => ({
  name: category?.name ?? '',
  color: category?.color ?? '#31558c',
  days: dayOptions.filter((day) => category?.available_days.includes(weekdayNames.indexOf(day)) ?? true),
  course_number: (category?.course_number ?? 1) as number | null,
  is_active: category?.is_active ?? true,
  display_on_pos: category?.display_on_pos ?? true,
  display_on_web: category?.display_on_web ?? true,
  display_on_qr: category?.display_on_qr ?? true,
})

/** Its days are stored by their number, from Sunday on. */
export const categoryColumns = ({ name, days, ...form }: ReturnType<typeof categoryForm>) => ({
  ...form,
  name: name.trim(),
  available_days: days.map((day) => weekdayNames.indexOf(day)).sort(),
})
