/** Loads every declaration of the interface, so that the server knows its operations. */
import '../api/models/accounts'
import '../api/models/catalogue'
import '../api/models/customers'
import '../api/models/finance'
import '../api/models/inventory'
import '../api/models/services'
