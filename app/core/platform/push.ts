import { isPhone } from './phone'

/** The id under which the server reaches this phone; nothing in a browser or when the user wants no notices. */
export async function pushId(): Promise<string | undefined> {
  if (!isPhone) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  if ((await PushNotifications.requestPermissions()).receive !== 'granted') return
  return new Promise((resolve) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', () => resolve(undefined))
    void PushNotifications.register()
  })
}
