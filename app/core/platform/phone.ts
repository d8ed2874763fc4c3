/** The phone app's shell names itself before the page starts; a browser has no such thing. */
const shell = (globalThis as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor

export const isPhone = shell?.isNativePlatform() ?? false

const camera = async () => (await import('@capacitor/camera')).Camera

async function picture(path: string | undefined): Promise<Blob[]> {
  return path ? [await (await fetch(path)).blob()] : []
}

/** A photo of the phone's camera; nothing when the user gives up. */
export async function takePhoto(): Promise<Blob | undefined> {
  if (!isPhone) return
  try {
    const photo = await (await camera()).takePhoto({ correctOrientation: true, saveToGallery: true })
    return (await picture(photo.webPath))[0]
  } catch {
    return
  }
}

/** Pictures of the phone's library; none when the user gives up. */
export async function pickPhotos(): Promise<Blob[]> {
  if (!isPhone) return []
  try {
    const { results } = await (await camera()).chooseFromGallery({ quality: 60, allowMultipleSelection: true })
    return (await Promise.all(results.map(({ webPath }) => picture(webPath)))).flat()
  } catch {
    return []
  }
}
