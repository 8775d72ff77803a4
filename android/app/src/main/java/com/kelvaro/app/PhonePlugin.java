package com.kelvaro.app;

import android.Manifest;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.provider.Settings;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;

/** The page knows it by src/platform/androidPhone.ts; asking for the permissions is part of every plugin. */
@CapacitorPlugin(
    name = "Phone",
    permissions = {
        @Permission(alias = "calls", strings = { Manifest.permission.CALL_PHONE }),
        @Permission(alias = "camera", strings = { Manifest.permission.CAMERA })
    }
)
public class PhonePlugin extends Plugin {

    @PluginMethod
    public void call(PluginCall call) {
        Uri number = Uri.fromParts("tel", call.getString("number", ""), null);
        open(call, new Intent(Intent.ACTION_CALL, number));
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        Uri app = Uri.fromParts("package", getContext().getPackageName(), null);
        open(call, new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
    }

    private void open(PluginCall call, Intent intent) {
        try {
            getActivity().startActivity(intent);
            call.resolve();
        } catch (ActivityNotFoundException | SecurityException error) {
            call.reject(error.getMessage(), error);
        }
    }
}
