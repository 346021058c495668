import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'Создайте аккаунт',
  submit: 'Создать аккаунт',
  known: 'Уже есть аккаунт?',
  name: 'Ваше имя',
  nameMissing: 'По имени вас узнают коллеги',
  checkEmailVerify: 'Проверьте почту, чтобы подтвердить аккаунт',
  verificationSent: 'Мы отправили ссылку на {{email}}. Откройте её, и эта страница продолжится сама.',
  verificationSentAgain: 'Новое письмо уже в пути. Проверьте входящие.',
  backToInvitation: 'Назад к приглашению',
  otherAddress: 'Указать другой адрес',
  confirmed: 'Ваш адрес подтверждён',
  confirmedElsewhere: 'Он подтверждён на другом устройстве. Войдите, чтобы продолжить здесь.',
})
