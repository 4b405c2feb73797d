/** Android leaves Back to the page. On the first one it leads out of the app, which goes on where it was when it is opened again. */
export async function listenForPhoneBack() {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', ({ canGoBack }) => {
    if (canGoBack) window.history.back()
    else void App.minimizeApp()
  })
}
