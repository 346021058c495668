import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { TaskWorkflow } from './projectTask'

/** Each workspace begins with these, in the language of its founder. */
const usual = [
  [
    text('common:status.todo', 'To do'),
    'To do|للتنفيذ|করতে হবে|Per fer|Skal gøres|Zu erledigen|Προς εκτέλεση|Por hacer|Tehtävänä|À faire|לביצוע|करना है|Belum|Da fare|未着手|할 일|Perlu dibuat|Te doen|Å gjøre|Do zrobienia|A fazer|К выполнению|Na prácu|Za narediti|Za uraditi|Att göra|ต้องทำ|Yapılacak|Cần làm|待办',
  ],
  [
    text('common:status.inProgress', 'In progress'),
    'In progress|قيد التنفيذ|চলছে|En curs|I gang|In Arbeit|Σε εξέλιξη|En curso|Työn alla|En cours|בתהליך|चल रहा है|Berjalan|In corso|進行中|진행 중|Sedang berjalan|Bezig|I arbeid|W toku|Em curso|Em andamento|В работе|Prebieha|V teku|U toku|Pågår|กำลังทำ|Sürüyor|Đang làm|进行中',
  ],
  [
    text('common:status.inReview', 'In review'),
    'In review|قيد المراجعة|যাচাই চলছে|En revisió|Til gennemsyn|In Prüfung|Υπό έλεγχο|En revisión|Tarkastettavana|En cours d’examen|בבדיקה|जाँच में|Ditinjau|In esame|確認中|검토 중|Dalam semakan|In beoordeling|Til gjennomsyn|W przeglądzie|Em revisão|На проверке|Posudzuje sa|V pregledu|Na pregledu|Granskas|กำลังตรวจ|İncelemede|Đang xem xét|审核中',
  ],
  [
    text('common:status.done', 'Done'),
    'Done|تم|শেষ|Fet|Færdig|Fertig|Έτοιμο|Hecho|Valmis|Fait|בוצע|हो गया|Selesai|Fatto|完了|완료|Klaar|Ferdig|Gotowe|Feito|Готово|Hotovo|Končano|Gotovo|Klart|เสร็จแล้ว|Bitti|Xong|完成',
  ],
  [
    text('work:requests.categories.general', 'General'),
    'General|عام|অন্যান্য|Generelt|Allgemein|Γενικά|Yleinen|Général|כללי|सामान्य|Umum|Generale|一般|기타|Algemeen|Annet|Ogólne|Geral|Общее|Všeobecné|Splošno|Opšte|Allmänt|ทั่วไป|Genel|Khác',
  ],
] as const
const byName = new Map(usual.flatMap(([own, names]) => names.split('|').map((name) => [name, own] as const)))

/** A name that nobody has changed is read in one's own language. */
const nameFor = (name: string) => {
  const own = byName.get(name)
  return own ? translations.t(own.key, own.english) : name
}

export const withUsualNames = (workflows: TaskWorkflow[]): TaskWorkflow[] =>
  workflows.map((workflow) => ({
    ...workflow,
    name: nameFor(workflow.name),
    statuses: workflow.statuses.map((status) => ({ ...status, name: nameFor(status.name) })),
  }))
