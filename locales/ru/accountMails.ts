/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'Подтвердите адрес',
  confirmSignUpText: 'Добро пожаловать в {{product}}. Подтвердите, что этот адрес ваш, и аккаунт готов.',
  confirmAddress: 'Подтвердить адрес',
  signInLink: 'Ваша ссылка для входа',
  signInLinkText: 'Откройте эту ссылку, чтобы войти в {{product}}. Она работает один раз, в течение 15 минут.',
  signIn: 'Войти',
  newPassword: 'Выберите новый пароль',
  newPasswordText:
    'Кто-то запросил новый пароль для вашего аккаунта {{product}}. Если это были не вы, ничего делать не нужно.',
  choosePassword: 'Выбрать пароль',
  hasAccount: 'У вас уже есть аккаунт',
  hasAccountText:
    'Кто-то хотел зарегистрироваться в {{product}} с этим адресом, но у него уже есть аккаунт. Эта ссылка — для входа.',
  noAccount: 'С этим адресом нет аккаунта',
  noAccountText: 'Кто-то хотел войти в {{product}} с этим адресом, но аккаунта у него нет. Вы можете его создать.',
  createAccount: 'Создать аккаунт',
}
