/**
 * Holds the texts of the in-application help: short notes shown at a place in the interface,
 * announcements of features, tutorial titles and the tiles of the getting-started page. A feature
 * is a note with a key and the builds it applies to, so whatever shows a note can show a feature
 * too. Titles may be dictionary keys, such as 'ALERTS.WELLCOME', or plain Spanish, such as
 * 'Identificadores', and the code that shows them has to cope with both. The texts carry their own
 * light markup, which has to be turned into bold when shown.
 */
export interface HelpNote {
  title: string
  /** Spanish in every language; ** stands around bold words. */
  text: string
  /** The state that "see more" opens, and its tab. */
  uisref?: string
  /**
   * Has a meaning only beside `uisref`; a note may name a state without a tab, as `welcome` does.
   */
  tab?: number
}
/**
 * A feature meant for both builds names both, since the list has no value for all of them.
 */
export interface Feature extends HelpNote {
  /**
   * Tells the features apart, so it has to be unique within `FEATURES` and stay the same when the
   * title or text changes.
   */
  hash: string
  /** The builds that tell of it. */
  companies: ('standard' | 'motorcycle')[]
}

/**
 * With `satisfies` the keys stay known to the compiler, so a misspelt note name is an error, while
 * each note is still checked against `HelpNote`. The text of `service_identifier` contains a line
 * break, which plain HTML would fold into a space.
 */
export const POPOVERS = {
  welcome: {
    title: 'ALERTS.WELLCOME',
    text: 'Puedes ver todo el funcionamiento del software en la sección de **Ayuda**',
    uisref: 'videos',
  },
  packagePublic: {
    title: 'Paquete Público',
    text: 'Si haces público un paquete, tus clientes podrán solicitarlo desde el perfil público de tu taller en nuestro **directorio de talleres**.',
    uisref: 'videos',
    tab: 1,
  },
  service_identifier: {
    title: 'Identificadores',
    text: 'El **número de orden** es interno.\nEl **código de seguimiento** es para que tu cliente vea el trabajo que estás realizando a su vehículo.',
  },
  employee_in_service: {
    title: 'Empleado de Servicio',
    text: 'En **opciones** y después **tareas de empleado** puedes asignar todo el servicio a un empleado o dividirlo por tareas.',
  },
} satisfies Record<string, HelpNote>

/**
 * The first entry is for the standard build alone, so the list has to be filtered by `companies`
 * before it is shown.
 */
export const FEATURES: readonly Feature[] = [
  {
    hash: 'reparaciones',
    companies: ['standard'],
    title: 'ALERTS.NEW_REPAIR_MODE',
    text: 'Es importante que veas esto. Las cotizaciones y servicios han cambiado de esta forma. Mira el video a continuación',
    uisref: 'videos',
    tab: 1,
  },
  {
    hash: 'publicProfile',
    companies: ['standard', 'motorcycle'],
    title: 'ALERTS.CAPTURE_MORE_COSTUMERS',
    text: 'Tu taller ya tiene un **Perfil público**, con el que nuestro directorio de talleres te acerca nuevos clientes. Tú decides si lo activas y llenas sus datos y fotos; al inicio está desactivado.',
    uisref: 'videos',
    tab: 1,
  },
  {
    hash: 'citas',
    companies: ['standard', 'motorcycle'],
    title: 'VIDEOS.SERVICE_APPOINTMENTS',
    text: 'Con el directorio y tu perfil público, tus clientes y otras personas pueden agendar citas de servicio en tu taller.',
    uisref: 'videos',
  },
  {
    hash: 'serviceSurvey',
    companies: ['standard', 'motorcycle'],
    title: 'Common.SERVICE_SURVEY',
    text: 'En tus **órdenes de servicio**, ahora podrás solicitar a tus clientes que te evalúen con una encuesta de servicio. Esta puede ligarse a tu perfil público para que los clientes vean tu excelente trabajo y así ganes más clientes.',
    uisref: 'videos',
  },
]

/** Titles of the help page, of one or two parts. */
export const TUTORIALS = [
  ['Menu.CONFIGURATION'],
  ['Menu.DASHBOARD'],
  ['Common.CUSTOMERS'],
  ['Common.SERVICE_ORDERS', 'Common.GENERALITIES'],
  ['Common.SERVICE_ORDERS', 'Common.PARTICULARITIES'],
  ['Common.SERVICE_ORDERS', 'VIDEOS.VEHICLE_RECEPTION'],
  ['Common.SERVICE_ORDERS', 'VIDEOS.DIAGNOSTICS'],
  ['Common.SERVICE_ORDERS', 'VIDEOS.QUOTATIONS_FOR_AN_ORDER'],
  ['VIDEOS.ORDER_TRACKING'],
  ['Services.WORK_ORDER'],
  ['Common.SERVICE_ORDERS', 'VIDEOS.MSS_REMINDERS'],
  ['VIDEOS.SATISFACTION_SURVEYS'],
  ['VIDEOS.TASKS_S_BY_EMPLOYEE'],
  ['VIDEOS.BILLING_MEXICO'],
  ['VIDEOS.APPOINTMENTS'],
  ['Common.CATALOGS'],
  ['Menu.PRODUCTS_SALES'],
  ['VIDEOS.QUOTATIONS_w_VEHICLE'],
  ['VIDEOS.EXPENSES_AND_EMPLOYEES'],
  ['Dashboard.BALANCE'],
  ['Common.USERS'],
  ['VIDEOS.APPOINTMENTS_PUBLIC_PROFILE'],
]

/** The modules that the getting-started page presents. */
export const WELCOME_TILES = [
  { title: 'Menu.MESSAGING', img: 'assets/images/welcome/messaging.png', textKey: 'Start.MESSAGES_MSG' },
  { title: 'Start.INSPECTIONS', img: 'assets/images/welcome/inspections.png', textKey: 'Start.INSPECTIONS_MSG' },
  { title: 'Start.CUSTOMER_APPS', img: 'assets/images/welcome/messaging.png', textKey: 'Start.CUSTOMER_APPS_MSG' },
  { title: 'Start.WORK_FLOW', img: 'assets/images/welcome/workflow.png', textKey: 'Start.WORK_FLOW_MSG' },
  { title: 'Start.APPOINTMENTS', img: 'assets/images/welcome/calendar.png', textKey: 'Start.APPOINTMENTS_MSG' },
]
