/**
 * On Android the page must handle the phone's Back button itself. On the first history entry, the button moves the app
 * to the background without closing it.
 */
export async function listenForPhoneBack() {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', ({ canGoBack }) => {
    if (canGoBack) window.history.back()
    else void App.minimizeApp()
  })
}
