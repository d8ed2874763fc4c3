import type { Company } from '../../api/models/accounts'
import { TEST_PERMISSIONS } from '../../app/tables/permissions'
import { setPassword } from '../access'
import { create } from '../records'
import type { World } from '../world'
import { ago } from './books'

export const PASSWORD = 'taller123'

const kyc = {
  position: 'Dueño',
  employeesQuantity: '6 a 10',
  hasAssistant: 'Sí',
  weeklyServices: '16 - 30',
  servicesTypes: ['Reparaciones y Matenimiento'],
  vehiclesTypes: ['Autos'],
}
const notes = ['welcome', 'packagePublic', 'service_identifier', 'employee_in_service']
const news = ['reparaciones', 'publicProfile', 'citas', 'serviceSurvey']
/** An account that has worked here for a while: nothing pops up when it logs in. */
const settled: Partial<Company> = {
  config: { dismissedWelcome: true },
  modals: Object.fromEntries([...notes, ...news].map((hash) => [hash, true])),
}

const mexico = { country: 'México', countryPrefix: 'MX', companyType: 1 }
const city = { city: 'Ciudad de México', state: 'Ciudad de México' }

type Account = Partial<Company> & { email: string; days?: number }

/** What the server itself writes is written here too. */
const mainAccounts: Record<string, Account> = {
  owner: {
    email: 'taller@example.com',
    username: 'taller',
    name: 'Rosa',
    lastname: 'Mendoza',
    cellphone: '(555)123-4000',
    phone: '(555)123-4001',
    companyName: 'Taller Mendoza',
    companyShortName: 'Mendoza',
    street: 'Av. Chapultepec 214',
    localidad: 'Roma Norte',
    delegacion: 'Cuauhtémoc',
    zip: '06700',
    address: 'Av. Chapultepec 214, Roma Norte, Ciudad de México',
    ...city,
    ordersPrefix: 'OT',
    image: 'logo-taller-mendoza',
    configEmails: { sendReceptionEmail: true, sendServiceStatusEmail: true, updateBudgetStatus: true },
    progressCheckList: {
      hasImage: true,
      hasCustomers: true,
      hasVehicles: true,
      hasServices: true,
      hasBudgets: true,
      hasAppointments: true,
      progress: 100,
      isComplete: true,
    },
    billingProvider: 2,
    facturapi: {
      id: 'org-taller-mendoza',
      data: {
        legal: {
          legal_name: 'TALLER MENDOZA SA DE CV',
          tax_id: 'TME010101AAA',
          tax_system: '601',
          phone: '(555)123-4001',
          address: {
            street: 'Av. Chapultepec',
            exterior: '214',
            neighborhood: 'Roma Norte',
            zip: '06700',
            municipality: 'Cuauhtémoc',
            country: 'México',
            ...city,
          },
        },
        pending_steps: [],
      },
    },
  },
  inventory: {
    email: 'almacen@example.com',
    username: 'almacen',
    name: 'Tomás',
    lastname: 'Arriaga',
    cellphone: '(664)234-5000',
    phone: '(664)234-5001',
    companyName: 'Servicio Automotriz del Valle',
    companyShortName: 'Del Valle',
    street: 'Bulevar Agua Caliente 830',
    localidad: 'Aviación',
    delegacion: 'Tijuana',
    zip: '22014',
    city: 'Tijuana',
    state: 'Baja California',
    ordersPrefix: 'SV',
    businessTypes: ['inventory'],
    billingProvider: 1,
    facturacom: {
      api_key: 'demo-api-key',
      secret_key: 'demo-secret-key',
      fac_numerocuenta: '0000',
      fac_currencie: 'MXN',
      fac_seriefactura: '1001',
    },
  },
  partner: {
    email: 'camiones@example.com',
    username: 'camiones',
    name: 'Ernesto',
    lastname: 'Villarreal',
    cellphone: '(818)345-6000',
    phone: '(818)345-6001',
    companyName: 'Camiones y Autobuses del Norte',
    companyShortName: 'Del Norte',
    street: 'Carretera a Laredo km 12',
    localidad: 'Parque Industrial',
    delegacion: 'Apodaca',
    zip: '66600',
    city: 'Apodaca',
    state: 'Nuevo León',
    companyType: 3,
    ordersPrefix: 'CN',
    customization: { subdomain: 'vendra' },
  },
  intuit: {
    email: 'garage@example.com',
    username: 'garage',
    name: 'Linda',
    lastname: 'Parker',
    cellphone: '(555)010-0100',
    phone: '(555)010-0101',
    companyName: 'Parker Auto Repair',
    companyShortName: 'Parker',
    street: '482 Mission Street',
    zip: '78205',
    city: 'San Antonio',
    state: 'Texas',
    country: 'Estados Unidos',
    countryPrefix: 'US',
    ordersPrefix: 'WO',
    businessTypes: ['intuit'],
  },
  empty: {
    email: 'oficina@example.com',
    username: 'oficina',
    name: 'Paula',
    lastname: 'Teixeira',
    cellphone: '(115)550-1000',
    companyName: 'Oficina Teixeira',
    companyShortName: 'Teixeira',
    country: 'Brasil',
    countryPrefix: 'BR',
  },
  unconfirmed: {
    email: 'espera@example.com',
    username: 'espera',
    name: 'Julián',
    companyName: 'Taller Los Arcos',
    isConfirmed: false,
    days: 1,
  },
  fresh: {
    email: 'nuevo@example.com',
    username: 'nuevo',
    name: 'Beatriz',
    companyName: 'Mecánica Beltrán',
    kyc: {},
    config: {},
    modals: {},
    days: 0,
  },
}

const branch: Account = {
  email: 'sucursal@example.com',
  username: 'sucursal',
  name: 'Hugo',
  lastname: 'Mendoza',
  cellphone: '(555)123-4100',
  phone: '(555)123-4101',
  companyName: 'Taller Mendoza Coyoacán',
  companyShortName: 'Coyoacán',
  street: 'Av. Miguel Ángel de Quevedo 505',
  localidad: 'Romero de Terreros',
  delegacion: 'Coyoacán',
  zip: '04310',
  ...city,
  ordersPrefix: 'CY',
}

const technicianRights = ['services_menu', 'services_list', 'services_list_view', 'services_byEmployee', 'messages']
const roles = {
  administrator: {
    name: 'ROLES.ADMINISTRATOR',
    granted: TEST_PERMISSIONS.flatMap(({ children }) => children.map(({ hash }) => hash)),
  },
  counter: { name: 'Mostrador', granted: ['sales_menu', 'sales_list'] },
  technician: { name: 'Técnico', granted: technicianRights },
}

const staff: Record<string, Account & { of: string; rights: keyof typeof roles }> = {
  counter: { of: 'owner', rights: 'counter', email: 'mostrador@example.com', name: 'Karla Ríos', pos_role: 0 },
  technician: { of: 'owner', rights: 'technician', email: 'tecnico@example.com', name: 'Luis Herrera' },
  inactive: { of: 'owner', rights: 'administrator', email: 'baja@example.com', name: 'Marta Ibáñez', active: false },
  branchUser: { of: 'branch', rights: 'administrator', email: 'recepcion@example.com', name: 'Diego Salas' },
}

export function seedAccounts(world: World) {
  const add = (name: string, { days = 60, ...account }: Account, owner: Partial<Company> = {}) =>
    world.at(ago(world.now(), days), () => {
      const made = create(world, 'Company', { ...mexico, ...settled, ...account }, undefined, owner)
      world.accounts[name] = made.id
      return made
    })

  for (const [name, account] of Object.entries(mainAccounts)) {
    const { businessTypes, customization, facturapi, isConfirmed = true } = account
    world.set('Company', add(name, { kyc, ...account }), { businessTypes, customization, facturapi, isConfirmed })
  }

  const companyId = world.accounts.owner!
  const [zone] = ['Zona Sur', 'Zona Norte'].map((name) => create(world, 'Zone', { name, companyId }))
  add('branch', { ...branch, zoneId: zone!.id }, { masterCompanyId: companyId })
  const rosarito = {
    email: 'rosarito@example.com',
    username: 'rosarito',
    companyShortName: 'Rosarito',
    ordersPrefix: 'RO',
  }
  const place = { companyName: 'Servicio Automotriz del Valle Rosarito', city: 'Rosarito', state: 'Baja California' }
  add('inventoryBranch', { ...rosarito, ...place, name: 'Iván' }, { masterCompanyId: world.accounts.inventory })

  for (const owner of ['owner', 'branch']) {
    const companyId = world.accounts[owner]!
    for (const [key, { name, granted }] of Object.entries(roles)) {
      const permissions = Object.fromEntries(granted.map((permission) => [permission, true]))
      const { id: tnvRoleId } = create(world, 'Tnvrole', { name, permissions, companyId })
      for (const [user, { of, rights, ...account }] of Object.entries(staff))
        if (of === owner && rights === key)
          add(user, { ...account, tnvRoleId, configEmails: { updateBudgetStatus: false } }, { companyId })
    }
  }

  // Passwords are slow to scramble, and these are all the same.
  setPassword(world, companyId, PASSWORD)
  for (const id of Object.values(world.accounts)) world.passwords[id] = world.passwords[companyId]!
}
