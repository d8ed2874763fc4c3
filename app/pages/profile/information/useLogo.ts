import { computed, ref } from 'vue'
import { uid } from 'quasar'
import { fileUrl, renewFile } from '@api/files'
import { Company } from '@api/models/accounts'
import { useUploads } from '@/components/files/useUploads'
import { progressCheckListService } from '@/core/account/firstSteps'
import { currentUser, currentUserService } from '@/core/account/session'
import { track } from '@/core/platform/analytics'
import { useAction } from '@/core/screen/action'
import { toast } from '@/core/screen/toasts'
import { useProfile } from '../useProfile'

/** The workshop's logo, whose file keeps its name when it is replaced. */
export function useLogo() {
  const { load, take } = useProfile()
  const image = computed(() => load.data!.image)
  /** Under which the browser shows nothing older. */
  const renewed = ref<string>()
  const address = computed(() => renewed.value ?? (image.value && fileUrl(image.value)))

  const uploads = useUploads({
    types: ['jpg', 'png', 'jpeg', 'bmp', 'gif'],
    bytes: 5097152,
    single: true,
    name: () => image.value || uid(),
    tooHeavy: { text: 'ALERTS.NO_LARGER_THAN_5MB' },
  })

  async function replace(name: string) {
    renewed.value = await renewFile(name)
    currentUser.logo = renewed.value
    toast('ALERTS.UPDATED_PICTURE', { title: 'Common.READY' })
  }
  async function record(name: string) {
    await Company.updateAttributes({ id: Company.getCurrentId() }, { image: name })
    take({ image: name })
    currentUserService.setCurrentUser({ image: name })
    toast('ALERTS.PICTURE_ADDED', { title: 'Common.READY' })
  }

  const open = ref(false)
  function close() {
    uploads.clear()
    open.value = false
  }
  const { run: send, busy } = useAction(async () => {
    const [name] = await uploads.send()
    await (image.value ? replace(name!) : record(name!))
    void track('update profile picture')
    progressCheckListService.add('hasImage')
    close()
  })
  return { address, uploads, open, close, send, busy }
}
