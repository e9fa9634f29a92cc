package app.nomra.device

import android.content.Context
import android.icu.text.TimeZoneFormat
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.util.Locale
import java.util.TimeZone

/** The choice of the zone in which records count. */
class TimeZoneModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("NmTimeZone")

    Constant("recordTimeZone") {
      RecordClock.zone(context)
    }

    Constant("systemTimeZone") {
      TimeZone.getDefault().id
    }

    AsyncFunction("setTimeZone") { id: String? ->
      RecordClock.keep(context, id)
    }

    AsyncFunction("getTimeZones") { locale: String ->
      zonesIn(Locale.forLanguageTag(locale))
    }
  }

  private fun zonesIn(locale: Locale): List<Map<String, Any>> {
    val names = TimeZoneFormat.getInstance(locale)
    val now = System.currentTimeMillis()
    return TimeZone.getAvailableIDs().map { id ->
      val zone = android.icu.util.TimeZone.getTimeZone(id)
      mapOf(
        "id" to id,
        "name" to names.format(TimeZoneFormat.Style.GENERIC_LONG, zone, now),
        "offset" to zone.getOffset(now) / 60_000
      )
    }
  }
}
